import { registry } from '../src/machines/registry.ts';
import { play, tile } from '../tools/player.ts';
import { median, openBrowser } from './engine/browser.ts';
import scenes from './engine/scenes.ts';
import { autoSpin, frames, inGame, richMachine, scriptInFrame, spinning } from './game.ts';
import { measuredOnce, type Row, type Run, times } from './row.ts';

/** In a window that is small, so that drawing without a graphics card doesn't drown everything else. */
const windowOf = (width: number) => ({ width, height: (width * 9) / 16 });

/** ms from the tap on a tile until the machine is ready and nothing covers it any more. Each time the page is new, and its cache warm. */
const opening = (run: Run) =>
  inGame(run, 'players', async ({ newPage }) => {
    const page = await newPage(windowOf(640));
    const door = tile(registry[richMachine]!.name.toUpperCase());
    const visits: number[] = [];
    for (let visit = 0; visit < times(run, 4); visit++) {
      const player = await play(page, '/');
      await player.see('//GameButton[@touchable]');
      await player.until(
        'for the tile',
        async () => (await player.sees(`${door}[@touchable]`)) || void (await player.drag('//games', -300, 0, 600)),
      );
      if (!run.isQuick) await page.waitForTimeout(1000); // the hall comes to rest
      const time = await page.evaluate(async (door) => {
        const { api, game } = tessaron!;
        const began = performance.now();
        api.interact(door, ['GTClick']);
        while (game.screen.find('spinPulse')?.state !== 'breathe' || game.screen.find('stage/nameTxt'))
          await new Promise(requestAnimationFrame);
        return performance.now() - began;
      }, door);
      visits.push(time);
    }
    return median(visits.slice(-3)); // the first fills the cache
  });

/** The same in a sample machine that has every part of the kit. */
const spinningWholeKit = (run: Run) =>
  inGame(run, 'development', async ({ newPage }) => {
    const page = await newPage(windowOf(320));
    const player = await play(page, '/?screen=machine&kit=all');
    await player.see('//spinBtn[@touchable]');
    const wins = ['superStack', 'nudgingWild', 'mysteryIcons', 'expandingWild'];
    for (let spin = 0; spin < 24; spin++)
      await page.selectOption('fieldset > select', spin % 3 ? 'nothing' : wins[(spin / 3) % wins.length]!);
    await autoSpin(player);
    return scriptInFrame(page, frames(run));
  });

const slotSceneInPixi = measuredOnce(async (run) => {
  const files = ['pixi', 'bare'].map((name) => [name, `${import.meta.dirname}/engine/engines/${name}.ts`] as const);
  const { measure, modelOf, close } = await openBrowser(new Map(files), run);
  const scene = scenes.find(({ name }) => name.includes('slot'))!;
  const { script } = await measure('pixi', scene, await modelOf(scene));
  await close();
  return script;
});

export default [
  { what: 'From a tap to the first spin, beside the aim', measure: async (run) => ({ ours: await opening(run), plain: 1000 }) },
  {
    what: 'A frame of auto spin, beside a slot scene in PixiJS',
    measure: async (run) => ({ ours: await spinning(run), plain: await slotSceneInPixi(run) }),
  },
  {
    what: 'The same with every part of the kit',
    measure: async (run) => ({ ours: await spinningWholeKit(run), plain: await slotSceneInPixi(run) }),
  },
] satisfies Row[];
