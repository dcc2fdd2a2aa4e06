/**
 * `node tools/run.mjs days 14` photographs what greets a player on so many days, one after the other; with `--level 60` somebody who
 * has played for some weeks. `--language de`; `--upright` also names the texts that are hard to read there. `DIARY=1 npm test month`
 * tells the same without pictures.
 */
import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { steer } from '../local/server/control.ts';
import { days } from '../src/stand-in/time.ts';
import { launch } from './browser.ts';
import { drawOnce, skipDrawing } from './graphics-card.ts';
import { play } from './player.ts';
import { serveBundled } from './serve.ts';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    level: { type: 'string', default: '1' },
    language: { type: 'string', default: 'en' },
    upright: { type: 'boolean' },
  },
});
const folder = '.cache/days';
/** Milliseconds in which the next greeting comes, if there is one. */
const patience = 6000;
/** Beyond these the player would have run away. */
const mostGreetings = 10;

mkdirSync(folder, { recursive: true });
// A game of its own: its clock is moved.
const [game, browser] = await Promise.all([serveBundled('index'), launch()]);
const page = await browser.newPage({ viewport: values.upright ? { width: 390, height: 844 } : { width: 1024, height: 576 } });
await skipDrawing(page);
const player = await play(page, `${game.url}?screen=player&level=${values.level}&language=${values.language}`);

for (let day = 1; day <= Number(positionals[0] ?? 7); day++) {
  await player.until('for the lobby', () => page.evaluate(() => sight?.().isInLobby));
  for (let greeting = 1; greeting <= mostGreetings; greeting++) {
    await page.waitForTimeout(patience);
    const { isFree, texts, missing, cramped } = await page.evaluate(() => sight!());
    const faults = new Set([...missing, ...(values.upright ? cramped : [])]);
    await drawOnce(page);
    const path = `${folder}/${day}-${greeting}.png`;
    await page.screenshot({ path });
    console.log([`Day ${day}: ${isFree ? 'the lobby is free' : texts.slice(-6).join(' | ')} (${path})`, ...faults].join('\n    ✗ '));
    if (isFree) break;
    await page.keyboard.press('Escape');
  }
  await steer(game.server).skip(days(1));
  await page.reload({ waitUntil: 'commit' });
}
for (const complaint of player.complaints) console.log(`✗ ${complaint}`);
await browser.close();
await game.close();
