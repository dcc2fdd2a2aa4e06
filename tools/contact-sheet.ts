/**
 * `npm run sheet 1 585 664`, or without numbers all machines: one row for each, with its tile, its screen at rest and in free
 * spins, lying and upright. No two rows should be mistaken for each other. After `--`: `--lying` or `--upright` only,
 * `--rest` without the free spins; `--stay` and `--at` choose the game.
 */
import { parseArgs } from 'node:util';
import { Resvg } from '@resvg/resvg-js';
import type { Browser } from 'playwright-core';
import sharp from 'sharp';
import { label } from '../assets/draw/letters.ts';
import { at, picture } from '../assets/draw/svg.ts';
import { heroesSize, tileSize } from '../assets/draw/tile.ts';
import type { Face } from '../assets/faces/face.ts';
import { tilePackage } from '../assets/faces/packages.ts';
import { steer } from '../local/server/control.ts';
import { faces, registry } from '../src/machines/registry.ts';
import { readRulebook } from '../src/machines/rulebooks.ts';
import { launch } from './browser.ts';
import { drawOnce, skipDrawing } from './graphics-card.ts';
import { play, sitDown } from './player.ts';
import { gameOptions, openGame } from './running-game.ts';

const file = '.cache/contact-sheet.png';
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { ...gameOptions, lying: { type: 'boolean' }, upright: { type: 'boolean' }, rest: { type: 'boolean' } },
});
const lying = { width: 854, height: 480 };
const upright = { width: 480, height: 854 };
const screens = values.upright ? [upright] : values.lying ? [lying] : [lying, upright];
const items = [...Array.from({ length: 12 }, (_, i) => `item_${i}`), 'btn_0'];
/** Pixels of a row, and between two pictures. */
const [rowHeight, gap] = [270, 8];

function tileOf(face: Face): Buffer {
  const drawn = (name: string) => tilePackage(face).pictures![`tiles/${face.machine}/${name}`]!.draw();
  const [width, height] = tileSize;
  const words = (text: string, y: number) => label(text, width / 2, y, 22, { max: width - 24 });
  const tile = () =>
    drawn('small') +
    at(0, 24, width / heroesSize[0], drawn('heroes')) +
    words(face.name, height - 50) +
    words(`${face.machine}`, height - 24);
  return new Resvg(picture(width, height, tile, 8), { font: { loadSystemFonts: false } }).render().asPng();
}

/** At rest, and in free spins if it has any; each lying and upright. */
async function screensOf(browser: Browser, url: string, { machine }: Face): Promise<Buffer[]> {
  const page = await browser.newPage({ viewport: screens[0]! });
  await skipDrawing(page);
  const shots: Buffer[] = [];
  const shoot = async () => {
    for (const screen of screens) {
      await page.setViewportSize(screen);
      await page.waitForTimeout(500); // until it is laid out anew
      await drawOnce(page);
      shots.push(await page.screenshot());
    }
  };
  try {
    const player = await play(page, `${url}?screen=machine&id=${machine}`);
    await sitDown(player, async () => {
      // A welcome, or a choice that comes before all else.
      for (const button of ['btn_start', 'btn_backToGame', ...items])
        if (await player.touch(`(//${button})[last()]`).catch(() => false)) break;
    });
    await page.addStyleTag({ content: 'fieldset, select { display: none }' });
    await shoot();
    if (values.rest || !('freeSpins' in (await readRulebook(machine)).deals)) return shots;

    await steer(new URL(url).origin).force(await player.me(), 'freeSpins');
    await player.hurry(4);
    await player.until('for the free spins', async () => {
      // Some machines greet the player before they spin. Some let them choose first, or open several things.
      for (const button of ['btn_start', ...items, 'spinBtn']) if (await player.touch(`(//${button})[last()]`)) break;
      return (await player.sees('//festive')) && !(await player.sees('//btn_start')); // the light may change behind the scene
    });
    await page.waitForTimeout(400);
    await player.hurry(0); // both pictures show the same moment
    await shoot();
  } catch (error) {
    console.error(`Machine ${machine}: ${(error as Error).message}`);
    process.exitCode = 1;
  } finally {
    await page.close();
  }
  return shots;
}

const faceOf = (id: string): Face => {
  const face = registry[Number(id)];
  if (!face) throw new Error(`There is no machine ${id}: it needs a face.ts.`);
  return face;
};
const wanted = positionals.length > 0 ? positionals.map(faceOf) : faces;
const [game, browser] = await Promise.all([openGame(values), launch()]);
const parts: { input: Buffer; left: number; top: number }[] = [];
let width = 0;
for (const [row, face] of wanted.entries()) {
  let left = 0;
  for (const shot of [tileOf(face), ...(await screensOf(browser, game.url, face))]) {
    const { data, info } = await sharp(shot).resize({ height: rowHeight }).toBuffer({ resolveWithObject: true });
    parts.push({ input: data, left, top: row * (rowHeight + gap) });
    left += info.width + gap;
  }
  width = Math.max(width, left);
  console.log(`${row + 1} of ${wanted.length}: ${face.name}`);
}
await browser.close();
await game.close();
await sharp({ create: { width, height: wanted.length * (rowHeight + gap), channels: 3, background: '#1c0a42' } })
  .composite(parts)
  .toFile(file);
console.log(file);
