import type { BrowserContext } from 'playwright-core';
import { build } from 'vite';
import { launch } from '../tools/browser.ts';
import { play } from '../tools/player.ts';
import { serve } from '../tools/serve.ts';
import type { Row } from './row.ts';

interface Times {
  readonly picture: number;
  readonly lobby: number;
}

/** Opens the built game on the phone's host; ms until something is drawn, and until a finger could open a machine. */
async function start(phone: BrowserContext, url: string): Promise<Times> {
  const page = await phone.newPage();
  const began = Date.now();
  const worker = page.waitForEvent('worker');
  const player = await play(page, `${url}phone.html?login=guest`);
  const drawn = await (
    await worker
  ).evaluate(
    () =>
      new Promise<number>((done) => {
        const timer = setInterval(() => {
          const gl = globalThis.__native?.getGameView()?.getContext('webgl2');
          if (!gl) return;
          clearInterval(timer);
          const draw = gl.drawArrays;
          gl.drawArrays = (...what) => {
            gl.drawArrays = draw;
            gl.drawArrays(...what);
            done(Date.now());
          };
        }, 1);
      }),
  );
  await player.see('//GameButton[@touchable]');
  await page.close();
  return { picture: drawn - began, lobby: Date.now() - began };
}

/** On a new device, and there once more. */
let measured: Promise<readonly [first: Times, second: Times]> | undefined;
async function measure(): Promise<readonly [Times, Times]> {
  await build({ logLevel: 'error', mode: 'benchmark' }); // players' own has nothing that could look into it
  const [game, browser] = await Promise.all([serve({ forTests: true, isBuilt: true }), launch()]);
  const phone = await browser.newContext({ viewport: { width: 1280, height: 720 } });
  const times = [await start(phone, game.url), await start(phone, game.url)] as const;
  await Promise.all([browser.close(), game.close()]);
  return times;
}

const row = (what: string, time: keyof Times): Row => ({
  what,
  async measure() {
    const [first, second] = await (measured ??= measure());
    return { ours: second[time], plain: first[time] };
  },
});
export default [
  row('Icon to first picture; plain: on a new device', 'picture'),
  row('Icon to a lobby that answers; plain: new device', 'lobby'),
] satisfies Row[];
