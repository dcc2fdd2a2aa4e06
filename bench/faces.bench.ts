/** The assets of some 230 machines, in a copy of the repository that has never drawn anything. */

import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page, Response } from 'playwright-core';
import { textureSets } from '../src/engine/content/package.ts';
import { machineNumbers } from '../src/machines/numbers.ts';
import { faces } from '../src/machines/registry.ts';
import { segments } from '../src/runtime/server/flags.ts';
import { readCatalogue } from '../tools/assets/catalogue.ts';
import { AssetSite, freeCores } from '../tools/assets/site.ts';
import { launch } from '../tools/browser.ts';
import { drawOnce, measureTextures, skipDrawing } from '../tools/graphics-card.ts';
import { play, Player } from '../tools/player.ts';
import { inGame, leftAlone, patience } from './game.ts';
import { least, measuredOnce, type Row, type Run } from './row.ts';

const clone = '.cache/bench/faces';
const MB = 1e6;

/**
 * Git lists tracked files and new ones that it doesn't ignore, so uncommitted work is measured
 * too, while ignored caches stay behind.
 */
function makeClone(): void {
  rmSync(clone, { recursive: true, force: true });
  const files = execFileSync('git', ['ls-files', '--cached', '--others', '--exclude-standard'], { encoding: 'utf8' }).trim().split('\n');
  // Git still lists a tracked file that was deleted without being staged; copying it would throw.
  for (const file of files.filter((file) => existsSync(file))) cpSync(file, `${clone}/${file}`);
}

/** A new player goes once through the whole lobby. */
async function tour(page: Page, url: string, { isQuick }: Run) {
  const textureBytes = await measureTextures(page);
  await skipDrawing(page);
  const pending = new Set<unknown>();
  page.on('request', (request) => request.url().includes('/assets/') && pending.add(request));
  for (const over of ['requestfinished', 'requestfailed'] as const)
    page.on(over as 'requestfinished', (request) => pending.delete(request));
  // The wait starts before the page opens, or a quick tile could slip by. A timeout of 0 sets no
  // limit.
  const firstTile = page.waitForResponse(/\/remote\/tiles\/.*\.webp/, { timeout: 0 });
  const player = await play(page, url);
  await Promise.all([player.see('//GameButton'), firstTile]);
  const isThere = performance.now();

  await player.see('//skipTutorialBtn'); // on a busy computer, the guide comes long after the tiles
  await leftAlone(player, '//GameButton');
  const namesOnScreen = async () => (await player.all('//GameButton//nameTxt[@visible]')).map(({ text }) => text).join();
  // Ends when a drag leaves the same names on screen: from A,B to B,C and again B,C takes two
  // drags. Without any name at the start, it drags nothing.
  for (let before = '', now = await namesOnScreen(); now !== before; [before, now] = [now, await namesOnScreen()]) {
    await player.drag('//games', -900, 0, 600);
    await page.waitForTimeout(1200);
    await player.until('for the tiles', async () => (await player.all('//GameButton[@visible]//heroes')).some(({ visible }) => visible));
    if (isQuick) break;
  }
  // Requests that failed have left `pending` as well, so a lost picture can't hold this up.
  await player.until('for the last downloads', async () => pending.size === 0);
  await drawOnce(page);
  return { isThere, textures: await textureBytes() };
}

const drawing = ['assets/packages/common.ts', 'coin(32, 32, 29)'] as const;
/**
 * ms from a change of the code that draws a picture to that picture in the page. Soon after its start, a server reads all the
 * drawings for that, and the page loads anew; whoever works on pictures meets that once, so the least counts.
 */
async function changePicture(page: Page): Promise<number> {
  const [name, drawn] = drawing;
  const source = readFileSync(`${clone}/${name}`, 'utf8');
  // The part of the path after `/Common/`, or undefined for any other response, which `isNew` then
  // takes for the known version and passes over.
  const versionOf = (response: Response) => /\/Common\/([^/]+)\/.*\.webp/.exec(response.url())?.[1];
  // The version starts empty, so in the first round any picture of `Common` counts as new; later
  // ones must differ from the round before.
  let [radius, version] = [20, ''];
  return least(4, async () => {
    await leftAlone(new Player(page), '//GameButton');
    const isNew = (response: Response) => (versionOf(response) ?? version) !== version;
    // Listens before the file is written, since the answer may come at once.
    const redrawn = page.waitForResponse(isNew, { timeout: patience });
    const changed = performance.now();
    // Starts from the text read at the beginning: the file on disk has lost `drawn` after the
    // first round, and replacing would change nothing. The radius grows with each round, 20, then
    // 21, so that each picture is a new one.
    writeFileSync(`${clone}/${name}`, source.replace(drawn, `coin(32, 32, ${radius++})`));
    version = versionOf(await redrawn)!;
    return performance.now() - changed;
  });
}

const visited = measuredOnce(async (run) => {
  const [name, before] = drawing;
  // Checked before the long work: without this text, `changePicture` would write the file
  // unchanged and wait for a picture that doesn't come.
  if (!readFileSync(name, 'utf8').includes(before)) throw new Error(`${name} draws no ${before} any more, which this benchmark changes.`);
  const began = performance.now();
  if (run.isQuick)
    return inGame(run, 'development', async ({ browser, url, server }) => {
      await server.flags({ [segments.ON_BOARDING_TUTORIAL]: true }); // as `npm start` greets new players
      const { isThere, textures } = await tour(await browser.newPage({ viewport: { width: 640, height: 360 } }), url, run);
      // A quick run makes no clone in which a drawing could be changed, so 0 stands for not
      // measured.
      return { startMs: isThere - began, textures, changeMs: 0 };
    });

  makeClone();
  const browser = await launch();
  // Copying the files and launching the browser are over by now and don't count as part of the
  // start.
  const starting = performance.now();
  // Port 0 lets the system choose a free one, which the server's output then tells. The cache path
  // must be absolute, since the server runs inside the clone and would look for a relative one
  // from there.
  const env = { ...process.env, PORT: '0', XDG_CACHE_HOME: resolve(clone, '.cache') };
  const server = spawn(process.execPath, ['--import', 'tsx', 'tools/start.ts'], { cwd: clone, env, stdio: ['ignore', 'pipe', 'inherit'] });
  try {
    let printed = '';
    // Output comes in pieces of any size, so they are joined until the words are there.
    while (!printed.includes('Play at')) printed += await once(server.stdout, 'data');
    const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, deviceScaleFactor: 2 });
    const { isThere, textures } = await tour(page, /Play at (\S+)/.exec(printed)![1]!, run);
    // The textures are counted before `changePicture` makes the page load anew.
    return { startMs: isThere - starting, textures, changeMs: await changePicture(page) };
  } finally {
    await browser.close();
    server.kill();
  }
});

/** Pictures and scenes that all machines share, and what six machines have of their own on average: to build 230 takes many minutes. */
async function bytesOfBuild({ isQuick }: Run): Promise<number> {
  const { packages } = await readCatalogue();
  // 12 for `tiles/12`, `themes/12` and `game12`; NaN for what machines share, which the filter
  // below therefore keeps.
  const machineOf = (id: string) => Number(/^(?:tiles\/|themes\/|game)(\d+)$/.exec(id)?.[1]);
  // Spread evenly over the list: of 230 faces, every 39th, from 0 to 195, makes six. Shorter lists
  // can give fewer, so the sum below divides by the real size of the sample.
  const sample = new Set(faces.filter((_, i) => i % Math.ceil(faces.length / 6) === 0).map(({ machine }) => machine));
  const site = new AssetSite(async () => ({
    packages: new Map([...packages].filter(([id]) => !machineOf(id) || sample.has(machineOf(id)))),
    problems: [],
  }));
  const jobs = await site.jobs(textureSets);
  // Two jobs show that a quick run works; their sum says nothing about a whole build.
  const files = (await Promise.all(jobs.slice(0, isQuick ? 2 : jobs.length).map((job) => job()))).flat();
  await freeCores();
  return files.reduce((sum, [path, file]) => {
    if (path.startsWith('sounds/')) return sum;
    // With 230 machines and a sample of six, each byte of a machine counts some 38 times, a shared
    // one once.
    const times = /\/(tiles\/|themes\/|games\/game)\d+\//.test(path) ? machineNumbers.size / sample.size : 1;
    // A string is the path of a file to read, anything else the content itself.
    return sum + times * (typeof file === 'string' ? readFileSync(file) : file).length;
  }, 0);
}

export default [
  {
    what: 'All machines: first start to lobby, aim 40 s less install',
    // In these rows, `plain` is a fixed aim and not a second measurement.
    measure: async (run) => ({ ours: (await visited(run)).startMs, plain: 27_000 }),
  },
  {
    what: 'All machines: textures at the end of the lobby, aim',
    unit: 'MB',
    measure: async (run) => ({ ours: (await visited(run)).textures / MB, plain: 100 }),
  },
  {
    what: 'All machines: a changed picture shows, aim',
    measure: async (run) => ({ ours: (await visited(run)).changeMs, plain: 1000 }),
  },
  {
    what: 'All machines: pictures and scenes of a build, aim',
    unit: 'MB',
    measure: async (run) => ({ ours: (await bytesOfBuild(run)) / MB, plain: 600 }),
  },
] satisfies Row[];
