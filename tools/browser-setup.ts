import type { TestProject } from 'vitest/node';
import { picturesOf } from '../local/external-machine/picture-files.ts';
import { findChromium } from './browser.ts';
import { findGame } from './running-game.ts';
import { bundleClient, scenesRead, serveClient } from './serve.ts';
import { waitMark } from './test-run.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the client's modules and assets are, for all tests. Each has a game server of its own: see `browser-test.ts`. */
    client: string;
    /** The folder with the same client as a bundle, without assets. */
    bundle: string;
  }
}

/** Milliseconds. Most is there sooner; nothing is given up after it. */
const usual = 30_000;

/** Says what the tests wait for when it takes long. */
function named<T>(what: string, work: Promise<T>): Promise<T> {
  const telling = setTimeout(() => console.log(`${waitMark} The tests in a browser still wait for ${what}.`), usual);
  return work.finally(() => clearTimeout(telling));
}

export default async function setup(project: TestProject) {
  findChromium();
  process.env['ROUGH_ASSETS'] = 'yes'; // on a fresh clone, drawing and composing them all would take as long as 300 stories
  // A few tests take the assets of a running game; all of them together must not depend on what somebody does there.
  const running = process.env['USE_RUNNING_GAME'] ? await findGame() : undefined;
  const serving = running ? Promise.resolve({ url: running, close: async () => {} }) : serveClient({ forTests: true });
  const [client, bundle] = await Promise.all([
    serving,
    named('the bundled client', bundleClient()),
    named(
      'the scenes',
      serving.then(({ url }) => scenesRead(url)),
    ),
    // The first lobbies would all wait for that picture, on a busy computer for too long.
    named('the picture of the external machine', picturesOf('outside')),
  ]);
  project.provide('client', client.url);
  project.provide('bundle', bundle);
  return () => client.close();
}
