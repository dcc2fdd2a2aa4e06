/** What a frame costs on the phone's host, beside the same frame in a page. */

import type { Browser, Worker } from 'playwright-core';
import { launch } from '../tools/browser.ts';
import { serve } from '../tools/serve.ts';
import type { Row } from './row.ts';

/** Small, since without a graphics card the processor draws every pixel. */
const viewport = { width: 480, height: 270 };

/** Runs where the game does, for some seconds of real frames. `host` is all that the bridge and the host's functions take. */
function watch(isSwiped: boolean): Promise<{ readonly rate: number; readonly script: number; readonly host: number }> {
  type Functions = Record<string, (...args: any[]) => unknown>;
  const scope = globalThis as unknown as Functions;
  const spent = { nobody: 0, game: 0, host: 0 };
  let [who, since] = ['nobody' as keyof typeof spent, performance.now()];
  // Charges the time since the last switch to whoever had it, then lets `next` have the clock. A
  // game frame from 0 to 10 ms that is in the host from 4 to 5 gives the game 4 + 5 and the host
  // 1, so no moment counts twice.
  const turnTo = (next: typeof who) => {
    const [before, now] = [who, performance.now()];
    spent[who] += now - since;
    [who, since] = [next, now];
    return before;
  };
  const timed =
    (whose: typeof who, call: Functions[string], self?: object) =>
    (...args: unknown[]) => {
      const before = turnTo(whose);
      try {
        return call.apply(self, args);
      } finally {
        // Also after a throw, or the time that follows would go to the wrong one.
        turnTo(before);
      }
    };

  // Both are taken before they are wrapped. `frame` below then waits with the plain `nextFrame`,
  // which leaves its own work with `nobody`, and a touch counts as the game's work and not the
  // host's.
  const { requestAnimationFrame: nextFrame, __nativeMouseEvent: touch } = scope;
  scope['requestAnimationFrame'] = (call) => nextFrame!(timed('game', call));
  if (globalThis.__native) {
    // `__name` is left out: `open` puts it there for the compiled code, and it is no part of the
    // host.
    for (const name of Object.keys(scope))
      if (/^__(?!name)/.test(name) && typeof scope[name] === 'function') scope[name] = timed('host', scope[name]);
    const gl = globalThis.__native.getGameView()!.getContext('webgl2') as unknown as Functions;
    for (const name of ['texImage2D', 'texSubImage2D']) gl[name] = timed('host', gl[name]!, gl);
  }

  return new Promise((done) => {
    const began = performance.now();
    let frames = 0;
    const frame = () => {
      if (isSwiped) timed('game', touch!)(frames === 0 ? 1 : 3, 300 - 120 * Math.sin(frames / 20), 120, 1);
      const ms = performance.now() - began;
      // `turnTo` has taken the host's time out of the game's, so their sum is all script. 150
      // frames in 5000 ms are a rate of 30.
      if (ms >= 5000) return done({ rate: (frames / ms) * 1000, script: (spent.game + spent.host) / frames, host: spent.host / frames });
      frames++;
      nextFrame!(frame);
    };
    nextFrame!(frame);
  });
}

async function open(browser: Browser, address: string, isReady: string, isSwiped = false) {
  const page = await browser.newPage({ viewport });
  await page.goto(address);
  // The game may run in a worker, which need not be there at first, so each try looks again.
  const place = () => (page.workers()[0] ?? page) as Worker;
  for (let tries = 0; !(await place().evaluate(isReady)); tries++) {
    if (tries === 300) throw new Error(`${address} has not opened in a minute.`);
    await page.waitForTimeout(200);
  }
  await page.waitForTimeout(3000); // until all has come, and its code is compiled
  await place().evaluate('globalThis.__name = (named) => named'); // this file's compiler calls it
  // Playwright sends the function as text, so `watch` can use nothing of this file but what it is
  // passed.
  const figures = await place().evaluate(watch, isSwiped);
  await page.close();
  return figures;
}

async function measure() {
  const [{ url, close }, browser] = await Promise.all([serve({ forTests: true }), launch()]);
  try {
    return {
      web: await open(browser, `${url}?screen=gallery`, "'tessaron' in globalThis"),
      phone: await open(browser, `${url}phone.html?screen=gallery`, "'tessaron' in globalThis"),
      lobby: await open(browser, `${url}phone.html?login=guest`, "performance.getEntriesByName('StartToLobby').length > 0", true),
    };
  } finally {
    await Promise.all([browser.close(), close()]);
  }
}
/**
 * Keeps the promise and not its result, so that the four rows share one run even if a second asks
 * before the first is done.
 */
let measured: ReturnType<typeof measure> | undefined;

const row = (what: string, pick: (all: Awaited<ReturnType<typeof measure>>) => readonly [number, number], unit = 'ms'): Row => ({
  what,
  unit,
  async measure() {
    const [ours, plain] = pick(await (measured ??= measure()));
    return { ours, plain };
  },
});
export default [
  row('Gallery, frames a second; phone, web', ({ phone, web }) => [phone.rate, web.rate], '/s'),
  row('Gallery, script in a frame; phone, web', ({ phone, web }) => [phone.script, web.script]),
  row("Swiped lobby on a phone; the host's part, all script", ({ lobby }) => [lobby.host, lobby.script]),
  row("Swiped lobby on a phone; the host's part, a frame", ({ lobby }) => [lobby.host, 1000 / 60]),
] satisfies Row[];
