/** What a frame costs on the phone's host, beside the same frame in a page. */

import type { BrowserContext } from 'playwright-core';
import { neverDraw } from '../tools/graphics-card.ts';
import { inGame, patience, readyGame } from './game.ts';
import { measuredOnce, type Row, type Run } from './row.ts';

/** Small, since without a graphics card the processor draws every pixel. */
const viewport = { width: 480, height: 270 };

/** Runs where the game does, for so many ms of real frames. `host` is all that the bridge and the host's functions take. */
function watch([isSwiped, ms]: readonly [isSwiped: boolean, ms: number]): Promise<{
  readonly rate: number;
  readonly script: number;
  /**
   * A part of `script`, and 0 in a page, where nothing is wrapped as the host's.
   */
  readonly host: number;
}> {
  type Functions = Record<string, (...args: any[]) => unknown>;
  const scope = globalThis as unknown as Functions;
  const spent = { nobody: 0, game: 0, host: 0 };
  let [who, since] = ['nobody' as keyof typeof spent, performance.now()];
  const turnTo = (next: typeof who) => {
    const [before, now] = [who, performance.now()];
    // Has to come before `who` and `since` change, as it closes the account of the one that ran
    // until now.
    spent[who] += now - since;
    [who, since] = [next, now];
    return before;
  };
  // Calls may nest: each puts back whoever had the clock before, so when a host function returns,
  // the rest of the frame counts as the game's again.
  const timed =
    (whose: typeof who, call: Functions[string], self?: object) =>
    (...args: unknown[]) => {
      const before = turnTo(whose);
      try {
        return call.apply(self, args);
      } finally {
        turnTo(before);
      }
    };

  const { requestAnimationFrame: nextFrame, __nativeMouseEvent: touch } = scope;
  // Wraps the callback and not the request, so what is timed is the frame's work and not the wait
  // for it.
  scope['requestAnimationFrame'] = (call) => nextFrame!(timed('game', call));
  if (globalThis.__native) {
    for (const name of Object.keys(scope))
      if (/^__(?!name)/.test(name) && typeof scope[name] === 'function') scope[name] = timed('host', scope[name]);
    const gl = globalThis.__native.getGameView()!.getContext('webgl2') as unknown as Functions;
    // These are methods and need their context as `this`, so `gl` is passed along to `apply`.
    for (const name of ['texImage2D', 'texSubImage2D']) gl[name] = timed('host', gl[name]!, gl);
  }

  return new Promise((done) => {
    const began = performance.now();
    let frames = 0;
    const frame = () => {
      // The second argument swings between 180 and 420, and comes round after about 126 frames (2π
      // × 20).
      if (isSwiped) timed('game', touch!)(frames === 0 ? 1 : 3, 300 - 120 * Math.sin(frames / 20), 120, 1);
      const passed = performance.now() - began;
      // At least one frame must have passed, or the divisions below would be by 0: in a quick run
      // the first may take longer than 300 ms.
      if (passed >= ms && frames > 0)
        return done({ rate: (frames / passed) * 1000, script: (spent.game + spent.host) / frames, host: spent.host / frames });
      frames++;
      nextFrame!(frame);
    };
    nextFrame!(frame);
  });
}

async function open({ isQuick }: Run, device: BrowserContext, address: string, isReady: string, isSwiped = false) {
  const page = await device.newPage();
  page.setDefaultTimeout(patience);
  if (isQuick) await neverDraw(page);
  await page.goto(address);
  const game = await readyGame(page, isReady);
  if (!isQuick) await page.waitForTimeout(3000); // until all has come, and its code is compiled
  await game.evaluate('globalThis.__name = (named) => named'); // this file's compiler calls it
  // `evaluate` passes on a single value, so both go in one tuple.
  const figures = await game.evaluate(watch, [isSwiped, isQuick ? 300 : 5000] as const);
  await page.close();
  return figures;
}

const measured = measuredOnce((run) =>
  inGame(run, 'development', async ({ browser, url }) => {
    // The three pages open one after another on this device, each closed before the next, so none
    // slows the others' frames.
    const device = await browser.newContext({ viewport });
    return {
      web: await open(run, device, `${url}?screen=gallery`, 'true'),
      phone: await open(run, device, `${url}phone.html?screen=gallery`, 'true'),
      lobby: await open(run, device, `${url}phone.html?login=guest`, "performance.getEntriesByName('StartToLobby').length > 0", true),
    };
  }),
);

const row = (what: string, pick: (all: Awaited<ReturnType<typeof measured>>) => readonly [number, number], unit = 'ms'): Row => ({
  what,
  unit,
  async measure(run) {
    const [ours, plain] = pick(await measured(run));
    return { ours, plain };
  },
});
/**
 * The last row sets the host's part against the whole time of a frame at 60 a second, 1000 / 60 or
 * about 16.7 ms.
 */
export default [
  row('Gallery, frames a second; phone, web', ({ phone, web }) => [phone.rate, web.rate], '/s'),
  row('Gallery, script in a frame; phone, web', ({ phone, web }) => [phone.script, web.script]),
  row("Swiped lobby on a phone; the host's part, all script", ({ lobby }) => [lobby.host, lobby.script]),
  row("Swiped lobby on a phone; the host's part, a frame", ({ lobby }) => [lobby.host, 1000 / 60]),
] satisfies Row[];
