import type { Page } from 'playwright-core';
import { steer } from '../local/server/control.ts';
import { registry } from '../src/machines/registry.ts';
import { launch } from '../tools/browser.ts';
import { play, tile } from '../tools/player.ts';
import { serve } from '../tools/serve.ts';
import { median, openBrowser } from './engine/browser.ts';
import scenes from './engine/scenes.ts';
import type { Row } from './row.ts';

/** A rich one: ways, jackpots, a meter. */
const machine = 664;

/** The whole game in a window that is small, so that drawing without a graphics card doesn't drown everything else. */
async function inGame<R>(width: number, work: (page: Page, url: string, server: string) => Promise<R>): Promise<R> {
  const [game, browser] = await Promise.all([serve({ forTests: true }), launch()]);
  try {
    return await work(await browser.newPage({ viewport: { width, height: (width * 9) / 16 } }), game.url, game.server);
  } finally {
    await browser.close();
    await game.close();
  }
}

/** ms from the tap on a tile until the machine is ready and nothing covers it any more. Each time the page is new, and its cache warm. */
const opening = () =>
  inGame(640, async (page, url) => {
    const door = tile(registry[machine]!.name.toUpperCase());
    const times: number[] = [];
    for (let visit = 0; visit < 4; visit++) {
      const player = await play(page, url);
      await player.see('//GameButton[@touchable]');
      await player.until(
        'for the tile',
        async () => (await player.sees(`${door}[@touchable]`)) || void (await player.drag('//games', -300, 0, 600)),
      );
      await page.waitForTimeout(1000); // the hall comes to rest
      const time = await page.evaluate(async (door) => {
        const { api, game } = tessaron!;
        const began = performance.now();
        api.interact(door, ['GTClick']);
        while (game.screen.find('spinPulse')?.state !== 'breathe' || game.screen.find('stage/nameTxt'))
          await new Promise(requestAnimationFrame);
        return performance.now() - began;
      }, door);
      times.push(time);
    }
    return median(times.slice(1));
  });

/** Mean ms of script in a frame of auto spin, of which every third spin wins: all that the game does, up to its last draw call. */
const spinning = (isWholeKit: boolean) =>
  inGame(320, async (page, url, server) => {
    const player = await play(page, isWholeKit ? `${url}?screen=machine&kit=all` : `${url}?gameid=${machine}`);
    await player.see('//spinBtn[@touchable]');
    const wins = isWholeKit ? ['superStack', 'nudgingWild', 'mysteryIcons', 'expandingWild'] : ['win'];
    const outcomes = Array.from({ length: 24 }, (_, spin) => (spin % 3 ? 'nothing' : wins[(spin / 3) % wins.length]!));
    if (isWholeKit) for (const outcome of outcomes) await page.selectOption('select', outcome);
    else await steer(server).force(await player.me(), ...outcomes);
    await player.touch('//spinBtn', ['GTLongClick', 2000]); // once: a second touch would end the first as a tap
    await player.tap('//auto_3');
    return page.evaluate(async () => {
      const [warm, timed] = [600, 1200];
      const gl = document.querySelector('canvas')!.getContext('webgl2')!;
      let frame = await new Promise<FrameRequestCallback>((take) => (window.requestAnimationFrame = (call) => (take(call), 0)));
      window.requestAnimationFrame = (call) => ((frame = call), 0);
      let [now, spent] = [performance.now(), 0];
      for (let i = 0; i < warm + timed; i++) {
        await new Promise((done) => setTimeout(done));
        const began = performance.now();
        frame((now += 1000 / 60));
        if (i >= warm) spent += performance.now() - began;
        gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4)); // no frame pays for the one before it
      }
      if (tessaron!.game.screen.find('spinLook')!.state !== 'auto') throw new Error('Auto spin has ended before the measuring.');
      return spent / timed;
    });
  });

async function slotSceneInPixi(): Promise<number> {
  const files = ['pixi', 'bare'].map((name) => [name, `${import.meta.dirname}/engine/engines/${name}.ts`] as const);
  const { measure, modelOf, close } = await openBrowser(new Map(files));
  const scene = scenes.find(({ name }) => name.includes('slot'))!;
  const { script } = await measure('pixi', scene, await modelOf(scene));
  await close();
  return script;
}

export default [
  { what: 'From a tap to the first spin, beside the aim', measure: async () => ({ ours: await opening(), plain: 1000 }) },
  {
    what: 'A frame of auto spin, beside a slot scene in PixiJS',
    measure: async () => ({ ours: await spinning(false), plain: await slotSceneInPixi() }),
  },
  {
    what: 'The same with every part of the kit',
    measure: async () => ({ ours: await spinning(true), plain: await slotSceneInPixi() }),
  },
] satisfies Row[];
