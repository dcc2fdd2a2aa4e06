import { steer } from '../local/server/control.ts';
import { launch } from './browser.ts';
import { countTextures } from './graphics-card.ts';
import { play } from './player.ts';
import { serve } from './serve.ts';

/**
 * `npm run soak`, or of another machine and time `npm run soak 664 60`: auto spin for half an hour of the game's own time,
 * which runs faster. Every five minutes it tells what the game takes; the last line should look like the first.
 */
const [machine = 1, minutes = 30] = process.argv.slice(2).map(Number);
const speed = 20;

const game = await serve({ forTests: true });
const browser = await launch();
const page = await browser.newPage({ viewport: { width: 640, height: 360 } });
const textures = await countTextures(page);
const player = await play(page, `${game.url}?gameid=${machine}`);
const debug = await page.context().newCDPSession(page);
await debug.send('Performance.enable', { timeDomain: 'threadTicks' });

/** Milliseconds of the game, its frames, and seconds that its scripts have worked. */
async function now() {
  const { metrics } = await debug.send('Performance.getMetrics');
  const { totalTime, frameId } = await page.evaluate(() => tessaron!.game.gameTime);
  return { totalTime, frameId, scripts: metrics.find(({ name }) => name === 'ScriptDuration')!.value };
}

async function tell(minute: number): Promise<void> {
  const before = await now();
  await page.waitForTimeout(3000);
  const after = await now();
  await debug.send('HeapProfiler.collectGarbage');
  const { usedSize } = await debug.send('Runtime.getHeapUsage');
  console.log(
    `${String(minute).padStart(3)} min`,
    `${(usedSize / 2 ** 20).toFixed(1).padStart(7)} MB`,
    `${String((await player.ids('//node()')).length).padStart(6)} nodes`,
    `${String(await textures()).padStart(4)} textures`,
    `${((1000 * (after.scripts - before.scripts)) / (after.frameId - before.frameId)).toFixed(2).padStart(7)} ms of scripts in a frame`,
  );
}

await player.see('//spinLook[@state = "spin"]');
await steer(game.server).set(await player.me(), { coins: 1e12 });
await page.mouse.click(1, 1); // browsers play no sound before a touch
await player.hurry(speed);
const { totalTime: start } = await now();
for (let minute = 0; minute <= minutes;) {
  // Auto spin ends by itself, with its last spin or a bonus.
  if (await player.touch('//spinBtn[.//spinLook[@state = "spin"]]', ['GTLongClick', 2000])) await player.tap('//auto_3');
  if (((await now()).totalTime - start) * speed < (minute + 1) * 60_000) {
    await page.waitForTimeout(500);
    continue;
  }
  minute++;
  if (minute === 1 || minute % 5 === 0) await tell(minute);
}
await browser.close();
await game.close();
