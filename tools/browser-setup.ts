import { execFile } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { TestProject } from 'vitest/node';
import { findChromium } from './browser.ts';
import { serveClient } from './serve.ts';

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
  const bundle = mkdtempSync(join(tmpdir(), 'client-'));
  const bundled = promisify(execFile)(process.execPath, ['--import', 'tsx', 'tools/bundle.ts', bundle]);
  const client = await serveClient({ forTests: true });
  await Promise.all([bundled, fetch(`${client.url}assets/720W/tiny.assets.json`)]); // that answer waits until all scenes are read
  project.provide('client', client.url);
  project.provide('bundle', bundle);
  return async () => {
    await client.close();
    rmSync(bundle, { recursive: true });
  };
}
