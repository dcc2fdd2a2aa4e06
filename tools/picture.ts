/** `npm run picture` takes the pictures of the README from the running game, `npm run picture features` that one only. */

import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { launch } from './browser.ts';
import { drawOnce } from './graphics-card.ts';
import { serveBundled } from './serve.ts';
import { StoryPage } from './story.ts';

const machines = [585, 398, 413, 664, 295, 299, 444, 481, 608];
const stories = [
  'bonus/games/gondolas/the choice',
  'store/shop/coins',
  'features/progression/hall-of-fame/arena',
  'bonus/games/pizza-cards/a pizza and its recipes',
];
const screen = { width: 1280, height: 720 };

/**
 * All pictures share this server and browser, so both stay open until the last one is saved.
 */
const [game, browser] = await Promise.all([serveBundled(), launch()]);

/** What comes unasked and goes by itself: news of other players, and tips. */
const passing = ['//notificationsContainer/*', '//tooltipBg'];

async function shoot(page: Page): Promise<Buffer> {
  await page.waitForTimeout(8000); // until all that comes in has come to rest
  // This runs inside the page, where nothing of this module exists, so the queries must come in as
  // an argument.
  const isFree = (passing: readonly string[]) => passing.every((query) => tessaron!.api.nodes(query).length === 0);
  await page.waitForFunction(isFree, passing, { timeout: 120_000 });
  await drawOnce(page);
  return page.screenshot();
}

async function inStory(path: string, query = ''): Promise<Buffer> {
  // Each story gets a context of its own, so nothing stored by one shows up in the next. If a shot
  // fails, closing the browser at the end takes the context with it.
  const { page } = await new StoryPage(await browser.newContext({ viewport: screen }), game.url, query).open(path);
  const shot = await shoot(page);
  await page.context().close();
  return shot;
}
const inMachine = (machine: number) => inStory('machine/idle', `&gameid=${machine}`);

async function save(name: string, shots: readonly Buffer[], columns = 1): Promise<void> {
  // With 3 columns a cell is 426 wide and 240 high, and the picture in it 414 by 228, with 6
  // pixels free on each side. The fifth picture (`i` = 4) lands in column 1 of row 1, at left 432
  // and top 246.
  const [gap, width] = [12, Math.floor(screen.width / columns)];
  const height = Math.round((width * 9) / 16);
  const parts = shots.map(async (shot, i) => ({
    input: await sharp(shot)
      .resize(width - gap, height - gap)
      .toBuffer(),
    left: (i % columns) * width + gap / 2,
    top: Math.floor(i / columns) * height + gap / 2,
  }));
  // A last row that is not full still needs its whole height; its empty cells stay transparent.
  const rows = Math.ceil(shots.length / columns);
  const sheet = sharp({ create: { width: width * columns, height: height * rows, channels: 4, background: '#0000' } });
  // A single shot skips the sheet and keeps its full size, without a gap.
  await (shots.length > 1 ? sheet.composite(await Promise.all(parts)) : sharp(shots[0])).webp({ quality: 76 }).toFile(`docs/${name}.webp`);
}

const wanted = process.argv.slice(2);
/** One after the other: each takes a browser's whole attention. */
async function shootAll<T>(name: string, things: readonly T[], shootOne: (thing: T) => Promise<Buffer>, columns?: number): Promise<void> {
  // Without names on the command line everything is taken. The check comes before any story is
  // opened, so unwanted pictures cost nothing.
  if (wanted.length > 0 && !wanted.includes(name)) return;
  const shots = [];
  // Only the thing itself is handed over, so `inStory` keeps its empty `query` when it is passed
  // in directly.
  for (const thing of things) shots.push(await shootOne(thing));
  await save(name, shots, columns);
}

try {
  await shootAll('lobby', ['lobby/hall/medals'], (path) => inStory(path));
  await shootAll('machines', machines, inMachine, 3);
  await shootAll('features', stories, inStory, 2);
} finally {
  await browser.close();
  await game.close();
}
