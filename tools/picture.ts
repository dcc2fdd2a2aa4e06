/** `npm run picture` takes the pictures of the README from the running game. */

import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { launch } from './browser.ts';
import { drawOnce, skipDrawing } from './graphics-card.ts';
import { play } from './player.ts';
import { serveBundled } from './serve.ts';
import { StoryPage } from './story.ts';

const machines = [585, 466, 467, 571, 434, 444, 664, 481, 608];
const stories = [
  'bonus/games/gondolas/the choice',
  'store/shop/coins',
  'features/progression/hall-of-fame/arena',
  'bonus/games/pizza-cards/a pizza and its recipes',
];
const screen = { width: 1280, height: 720 };

const [game, browser] = await Promise.all([serveBundled(), launch()]);

async function shoot(page: Page): Promise<Buffer> {
  await page.waitForTimeout(8000); // until all that comes in has come to rest
  await drawOnce(page);
  return page.screenshot();
}

async function inMachine(machine: number): Promise<Buffer> {
  const page = await browser.newPage({ viewport: screen });
  await skipDrawing(page);
  const player = await play(page, `${game.url}?screen=machine&id=${machine}`);
  // Some machines greet the player first.
  const sits = async () => (await player.sees('//spinBtn[@touchable]')) || void (await player.touch('(//btn_start)[last()]'));
  await player.until('to sit down', sits);
  await page.addStyleTag({ content: 'fieldset, select { display: none }' });
  const shot = await shoot(page);
  await page.close();
  return shot;
}

async function inStory(path: string): Promise<Buffer> {
  const { page } = await new StoryPage(await browser.newContext({ viewport: screen }), game.url).open(path);
  const shot = await shoot(page);
  await page.context().close();
  return shot;
}

async function save(name: string, shots: readonly Buffer[], columns = 1): Promise<void> {
  const [gap, width] = [12, Math.floor(screen.width / columns)];
  const height = Math.round((width * 9) / 16);
  const parts = shots.map(async (shot, i) => ({
    input: await sharp(shot)
      .resize(width - gap, height - gap)
      .toBuffer(),
    left: (i % columns) * width + gap / 2,
    top: Math.floor(i / columns) * height + gap / 2,
  }));
  const rows = Math.ceil(shots.length / columns);
  const sheet = sharp({ create: { width: width * columns, height: height * rows, channels: 4, background: '#0000' } });
  await (shots.length > 1 ? sheet.composite(await Promise.all(parts)) : sharp(shots[0])).webp({ quality: 82 }).toFile(`docs/${name}.webp`);
}

try {
  await save('lobby', [await inStory('lobby/hall/medals')]);
  const reels = [];
  for (const machine of machines) reels.push(await inMachine(machine));
  await save('machines', reels, 3);
  const scenes = [];
  for (const path of stories) scenes.push(await inStory(path));
  await save('features', scenes, 2);
} finally {
  await browser.close();
  await game.close();
}
