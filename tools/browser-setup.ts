import type { TestProject } from 'vitest/node';
import { findChromium } from './browser.ts';
import { serveClient } from './serve.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the client's files are, for all tests. Each has a game server of its own: see `browser-test.ts`. */
    client: string;
  }
}

export default async function setup(project: TestProject) {
  findChromium();
  const client = await serveClient({ forTests: true });
  await fetch(`${client.url}assets/720W/tiny.assets.json`); // the answer waits until all scenes are read, which no test should
  project.provide('client', client.url);
  return client.close;
}
