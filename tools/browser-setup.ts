import { rmSync } from 'node:fs';
import type { TestProject } from 'vitest/node';
import { findChromium } from './browser.ts';
import { bundleClient, serveClient } from './serve.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the client's modules and assets are, for all tests. Each has a game server of its own: see `browser-test.ts`. */
    client: string;
    /** The folder with the same client as a bundle, without assets. */
    bundle: string;
  }
}

export default async function setup(project: TestProject) {
  findChromium();
  const bundling = bundleClient();
  const client = await serveClient({ forTests: true });
  const [bundle] = await Promise.all([bundling, fetch(`${client.url}assets/720W/tiny.assets.json`)]); // that answer waits until all scenes are read
  project.provide('client', client.url);
  project.provide('bundle', bundle);
  return async () => {
    await client.close();
    rmSync(bundle, { recursive: true });
  };
}
