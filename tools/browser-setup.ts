import { setTimeout } from 'node:timers/promises';
import type { TestProject } from 'vitest/node';
import { findChromium } from './browser.ts';
import { serve } from './serve.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the game runs. */
    url: string;
    /** The game server's own address, with what steers it. */
    server: string;
  }
}

export default async function setup(project: TestProject) {
  findChromium();
  const game = await serve({ forTests: true });
  await fetch(`${game.url}assets/`); // the answer waits for the first build of pictures and sounds, which no test should
  project.provide('url', game.url);
  project.provide('server', game.server);
  return () => Promise.race([game.close(), setTimeout(5000)]); // a page that is still connected must not hold the tests
}
