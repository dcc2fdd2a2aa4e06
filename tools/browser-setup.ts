import type { TestProject } from 'vitest/node';
import { picturesOf } from '../local/external-machine/picture-files.ts';
import { findChromium } from './browser.ts';
import { findGame } from './running-game.ts';
import { bundleClient, scenesRead, serveClient } from './serve.ts';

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
  process.env['ROUGH_ASSETS'] = 'yes'; // on a fresh clone, drawing and composing them all would take as long as 300 stories
  const bundling = bundleClient();
  // A few tests take the assets of a running game; all of them together must not depend on what somebody does there.
  const running = process.env['USE_RUNNING_GAME'] ? await findGame() : undefined;
  const client = running ? { url: running, close: async () => {} } : await serveClient({ forTests: true });
  // The first lobbies would all wait for that picture, on a busy computer for too long.
  const [bundle] = await Promise.all([bundling, scenesRead(client.url), picturesOf('outside')]);
  project.provide('client', client.url);
  project.provide('bundle', bundle);
  return () => client.close();
}
