import { mkdirSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { steer } from '../local/server/control.ts';
import { launch } from './browser.ts';
import { palest } from './contrast.ts';
import { drawOnce } from './graphics-card.ts';
import { gameOptions, openGame } from './running-game.ts';
import { StoryPage } from './story.ts';

/**
 * `npm run stories piggy-bank` photographs the stories whose paths hold one of the words, on a phone lying and upright and on a
 * tablet, onto one sheet, and names what is crowded or hard to read there; `npm run stories piggy-bank/shelf` that one only. After
 * `--`: `--language de`; `--lying`, `--upright` or `--tablet` for one shape only; `--stay` and `--at` choose the game.
 */
const flag = { type: 'boolean' } as const;
const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: { ...gameOptions, language: { type: 'string' }, lying: flag, upright: flag, tablet: flag },
});
/** The sizes of the windows, and how a sheet has room for one shape only. More would be too small to judge. */
const shapes = {
  lying: { window: { width: 1024, height: 576 }, sheet: { columns: 2, stories: 8, look: 'img { height: 432px }' } },
  tablet: { window: { width: 1024, height: 768 }, sheet: { columns: 2, stories: 6, look: 'img { height: 600px }' } },
  upright: { window: { width: 390, height: 844 }, sheet: { columns: 5, stories: 10, look: 'img { height: 760px }' } },
};
const wanted = Object.entries(shapes).filter(([shape]) => values[shape as keyof typeof shapes]);
const pictured = wanted.length > 0 ? wanted : Object.entries(shapes);
const [[, first]] = pictured as [(typeof pictured)[0]];
/** Upright stands beside the two others. */
const together = { columns: 2, stories: 4, look: 'img { width: 640px } .upright { width: 390px; grid-area: 2 / 2 / 4 }' };
const sheet = pictured.length > 1 ? together : first.sheet;
const folder = '.cache/stories';

const [game, browser] = await Promise.all([openGame(values), launch()]);
const features = Object.entries(await steer(new URL(game.url).origin).stories());
const all = features.flatMap(([feature, names]) => names.map((name) => `${feature}/${name}`));
const named = all.filter((path) => words.some((word) => `/${path}`.endsWith(`/${word}`)));
const chosen = named.length > 0 ? named : all.filter((path) => words.length === 0 || words.some((word) => path.includes(word)));
const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

const reshaped = (page: Page) => page.evaluate(() => told!.then((story) => story.reshaped()).catch(() => {}));

/** Bytes that no picture of a screen stays below, unless all of it has one colour. */
const blank = 12_000;
/**
 * A busy browser may tell the page its new size only after `drawOnce`. That empties the canvas: the picture is black, and the game
 * has yet to lay itself out.
 */
async function screenshot(page: Page, path: string): Promise<Buffer> {
  for (let tries = 1; ; tries++) {
    await drawOnce(page);
    const picture = await page.screenshot({ path });
    if (picture.length > blank || tries === 3) return picture;
    await reshaped(page);
  }
}

async function photograph(stories: StoryPage, path: string): Promise<string> {
  const { page, faults, crowding, close } = await stories.open(path, first.window);
  const pictures: string[] = [];
  const crowded: string[] = [];
  const faint: string[] = [];
  for (const [shape, { window }] of pictured) {
    if (pictures.length > 0) {
      await page.setViewportSize(window);
      await reshaped(page);
    }
    const picture = await screenshot(page, `${folder}/${path.split('/').slice(-2).join('-')}-${shape}.png`);
    const sight = await page.evaluate(() => told!.then((story) => ({ words: story.words(), cramped: story.cramped() })).catch(() => {}));
    const unclear = sight ? [...(shape === 'upright' ? sight.cramped : []), ...(await palest(picture, sight.words))] : [];
    const inShape = (line: string) => `${shape}: ${line}`;
    crowded.push(...(await crowding()).map(inShape));
    faint.push(...unclear.map(inShape));
    pictures.push(`<img class="${shape}" src="data:image/png;base64,${picture.toString('base64')}">`);
  }
  const found = [...new Set([...(await faults()), ...crowded, ...(await close())])];
  console.log([`${found.length > 0 ? '✗' : '✓'} ${path}`, ...found, ...new Set(faint)].join('\n    '));
  if (found.length > 0) process.exitCode = 1;
  return `<div><p>${escaped(path)} <b>${escaped(found[0]?.slice(0, 80) ?? '')}</b></p>${pictures.join('')}</div>`;
}

const sheetStyle = `body { margin: 0; padding: 8px; width: max-content; display: grid; gap: 8px 16px; background: #15151c; color: #eee; font: 16px sans-serif }
  div { display: grid; gap: 4px; align-content: start } p { grid-column: 1 / 3; margin: 4px 0 } b { color: #ff6b6b } ${sheet.look}`;

async function printSheet(cells: readonly string[], file: string): Promise<void> {
  const page = await browser.newPage();
  await page.setContent(
    `<!doctype html><style>${sheetStyle}</style><body style="grid-template-columns: repeat(${Math.min(sheet.columns, cells.length)}, auto)">${cells.join('')}`,
  );
  writeFileSync(file, await page.locator('body').screenshot());
  await page.close();
  console.log(`Sheet: ${file}`);
}

const context = await browser.newContext({ viewport: first.window });
const pages = [1, 2, 3].map(() => new StoryPage(context, game.url, values.language && `&language=${values.language}`)); // a story mostly waits
try {
  if (chosen.length === 0) throw new Error(`No story has "${words.join('" or "')}" in its path. There are:\n${all.join('\n')}`);
  mkdirSync(folder, { recursive: true });
  for (let number = 0; number * sheet.stories < chosen.length; number++) {
    const cells: string[] = [];
    const waiting = chosen.slice(number * sheet.stories, (number + 1) * sheet.stories).entries();
    const work = async (stories: StoryPage) => {
      for (const [place, one] of waiting) cells[place] = await photograph(stories, one);
    };
    await Promise.all(pages.map(work));
    await printSheet(cells, `${folder}/sheet${number > 0 ? `-${number + 1}` : ''}.png`);
  }
} finally {
  await browser.close();
  await game.close();
}
