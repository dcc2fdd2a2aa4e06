import { mkdirSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { steer } from '../local/server/control.ts';
import { launch } from './browser.ts';
import { drawOnce } from './graphics-card.ts';
import { gameOptions, openGame } from './running-game.ts';
import { StoryPage } from './story.ts';

/**
 * `npm run stories piggy-bank` photographs the stories whose paths hold one of the words, lying and upright, onto one sheet;
 * `npm run stories piggy-bank/shelf` that one only. After `--`: `--language de`; `--lying`; `--upright` for a tall phone only,
 * and names the texts that are hard to read there; `--stay` and `--at` choose the game.
 */
const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: { ...gameOptions, language: { type: 'string' }, lying: { type: 'boolean' }, upright: { type: 'boolean' } },
});
const upright = { width: 390, height: 844 };
const lying = { width: 1024, height: 576 };
const windows = values.upright ? { upright } : values.lying ? { lying } : { lying, upright };
const [firstWindow] = Object.values(windows) as [typeof upright];
const folder = '.cache/stories';

const [game, browser] = await Promise.all([openGame(values), launch()]);
const features = Object.entries(await steer(new URL(game.url).origin).stories());
const all = features.flatMap(([feature, names]) => names.map((name) => `${feature}/${name}`));
const named = all.filter((path) => words.some((word) => `/${path}`.endsWith(`/${word}`)));
const chosen = named.length > 0 ? named : all.filter((path) => words.length === 0 || words.some((word) => path.includes(word)));
const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

async function photograph(stories: StoryPage, path: string): Promise<string> {
  const { page, faults, close } = await stories.open(path);
  const pictures: string[] = [];
  for (const [way, size] of Object.entries(windows)) {
    if (pictures.length > 0) {
      await page.setViewportSize(size);
      await page.evaluate(() => told!.then(({ rest }) => rest()).catch(() => {}));
    }
    await drawOnce(page);
    const picture = await page.screenshot({ path: `${folder}/${path.split('/').slice(-2).join('-')}-${way}.png` });
    pictures.push(`<img src="data:image/png;base64,${picture.toString('base64')}">`);
  }
  const cramped = values.upright ? await page.evaluate(() => told!.then((story) => story.cramped()).catch(() => [])) : [];
  const found = [...new Set([...(await faults()), ...(await close())])];
  await page.setViewportSize(firstWindow);
  console.log([`${found.length > 0 ? '✗' : '✓'} ${path}`, ...found, ...new Set(cramped)].join('\n    '));
  if (found.length > 0) process.exitCode = 1;
  return `<div><p>${escaped(path)} <b>${escaped(found[0]?.slice(0, 80) ?? '')}</b></p>${pictures.join('')}</div>`;
}

/** More would be too small to judge. */
const onOneSheet = values.upright ? 10 : 8;
const sheetStyle = `body { margin: 0; padding: 8px; width: max-content; display: grid; gap: 8px 16px; background: #15151c; color: #eee; font: 16px sans-serif }
  p { margin: 4px 0 } b { color: #ff6b6b } img { height: ${values.upright ? 760 : 432}px; margin-right: 4px; vertical-align: top }`;

async function printSheet(cells: readonly string[], file: string): Promise<void> {
  const page = await browser.newPage();
  await page.setContent(
    `<!doctype html><style>${sheetStyle}</style><body style="grid-template-columns: repeat(${values.upright ? 5 : cells.length > 2 ? 2 : 1}, auto)">${cells.join('')}`,
  );
  writeFileSync(file, await page.locator('body').screenshot());
  await page.close();
  console.log(`Sheet: ${file}`);
}

const context = await browser.newContext({ viewport: firstWindow });
const pages = [1, 2, 3].map(() => new StoryPage(context, game.url, values.language && `&language=${values.language}`)); // a story mostly waits
try {
  if (chosen.length === 0) throw new Error(`No story has "${words.join('" or "')}" in its path. There are:\n${all.join('\n')}`);
  mkdirSync(folder, { recursive: true });
  for (let first = 0; first < chosen.length; first += onOneSheet) {
    const cells: string[] = [];
    const waiting = chosen.slice(first, first + onOneSheet).entries();
    const work = async (stories: StoryPage) => {
      for (const [place, one] of waiting) cells[place] = await photograph(stories, one);
    };
    await Promise.all(pages.map(work));
    await printSheet(cells, `${folder}/sheet${first > 0 ? `-${first / onOneSheet + 1}` : ''}.png`);
  }
} finally {
  await browser.close();
  await game.close();
}
