/** The game with a face for every machine, in a copy of the repository that has never drawn anything. */

import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { sceneries } from '../assets/draw/background.ts';
import { frames } from '../assets/draw/frames.ts';
import type { Face } from '../assets/faces/face.ts';
import { lights } from '../assets/faces/lights.ts';
import { textureSets } from '../src/engine/content/package.ts';
import { folderOf, machineNumbers } from '../src/machines/numbers.ts';
import { faces, registry } from '../src/machines/registry.ts';
import { readCatalogue } from '../tools/assets/catalogue.ts';
import { AssetSite, freeCores } from '../tools/assets/site.ts';
import { launch } from '../tools/browser.ts';
import { drawOnce, measureTextures, skipDrawing } from '../tools/graphics-card.ts';
import { play } from '../tools/player.ts';
import type { Row } from './row.ts';

const clone = '.cache/bench/faces';
const MB = 1e6;
const figures = 'fox owl teapot rocket tulip crab guitar lion pizza unicorn ghost dolphin cactus'.split(' ');

/** For a machine that isn't built yet. */
function standInFace(machine: number, i: number): Face {
  const nth = <T extends object>(table: T) => Object.keys(table)[i % Object.keys(table).length] as keyof T;
  const figure = (rank: number) => figures[(i + 3 * rank) % figures.length]!;
  return {
    machine,
    name: `Machine ${machine}`,
    level: 1 + (i % 100),
    scenery: nth(sceneries),
    light: nth(lights),
    frame: nth(frames),
    symbols: [figure(0), figure(1), figure(2), figure(3), figure(4)],
    tune: { ...faces[0]!.tune, seed: machine },
  };
}

function makeClone(): void {
  rmSync(clone, { recursive: true, force: true });
  const files = execFileSync('git', ['ls-files', '--cached', '--others', '--exclude-standard'], { encoding: 'utf8' }).trim().split('\n');
  for (const file of files.filter((file) => existsSync(file))) cpSync(file, `${clone}/${file}`);
  const unbuilt = [...machineNumbers].filter((machine) => !registry[machine]);
  unbuilt.map(standInFace).forEach((face) => {
    // A variant gets a folder of its own here, since its original's may have a face.ts already.
    const folder = `${clone}/src/machines/${folderOf(face.machine)}-${face.machine}`;
    mkdirSync(folder);
    writeFileSync(`${folder}/face.ts`, `export default ${JSON.stringify([face])};`);
  });
}

/** Bytes of all assets that the page gets before it asks for a tile. */
function countBeforeTiles(page: Page): () => number {
  let [bytes, isOver] = [0, false];
  page.on('response', (response) => {
    isOver ||= response.url().includes('/tiles/') && response.url().includes('/remote/');
    if (!isOver && new URL(response.url()).pathname.startsWith('/assets/')) bytes += Number(response.headers()['content-length'] ?? 0);
  });
  return () => bytes;
}

async function visit() {
  makeClone();
  const browser = await launch();
  const began = performance.now();
  const env = { ...process.env, PORT: '0', XDG_CACHE_HOME: resolve(clone, '.cache') };
  const server = spawn(process.execPath, ['--import', 'tsx', 'tools/start.ts'], { cwd: clone, env, stdio: ['ignore', 'pipe', 'inherit'] });
  try {
    let printed = '';
    while (!printed.includes('Play at')) printed += await once(server.stdout, 'data');
    const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, deviceScaleFactor: 2 });
    const [textureBytes, firstBytes] = [await measureTextures(page), countBeforeTiles(page)];
    await skipDrawing(page);
    const pending = new Set<unknown>();
    page.on('request', (request) => request.url().includes('/assets/') && pending.add(request));
    page.on('response', (response) => pending.delete(response.request()));
    const firstTile = page.waitForResponse(/\/remote\/tiles\/.*\.webp$/, { timeout: 0 });
    const player = await play(page, /Play at (\S+)/.exec(printed)![1]!);
    await Promise.all([player.see('//GameButton[@touchable]'), firstTile]);
    const startMs = performance.now() - began;
    await player.tap('//welcomeBtn');
    await player.tap('//skipTutorialBtn');

    const namesOnScreen = async () => (await player.all('//GameButton//nameTxt[@visible]')).map(({ text }) => text).join();
    for (let before = '', now = await namesOnScreen(); now !== before; [before, now] = [now, await namesOnScreen()]) {
      await player.drag('//games', -900, 0, 600);
      await page.waitForTimeout(1200);
      await player.until('for the tiles', async () => (await player.all('//GameButton[@visible]//heroes')).some(({ visible }) => visible));
    }
    await player.until('for the last downloads', async () => pending.size === 0);
    await drawOnce(page);
    const textures = await textureBytes();

    const file = `${clone}/assets/packages/common.ts`;
    const redrawn = page.waitForResponse(/\/Common\/.*\.webp$/);
    const changed = performance.now();
    writeFileSync(file, readFileSync(file, 'utf8').replace('coin(32, 32, 29)', 'coin(32, 32, 20)'));
    await redrawn;
    return { startMs, firstBytes: firstBytes(), textures, changeMs: performance.now() - changed };
  } finally {
    await browser.close();
    server.kill();
  }
}
let visited: ReturnType<typeof visit> | undefined;
const figuresOfVisit = () => (visited ??= visit());

/** All that machines share, and for the machines what six of them weigh on average: to build 230 takes a quarter of an hour. */
async function bytesOfBuild(): Promise<number> {
  const { packages } = await readCatalogue();
  const machineOf = (id: string) => Number(/^(?:tiles\/|themes\/|game)(\d+)$/.exec(id)?.[1]);
  const sample = new Set(faces.filter((_, i) => i % Math.ceil(faces.length / 6) === 0).map(({ machine }) => machine));
  const site = new AssetSite(async () => ({
    packages: new Map([...packages].filter(([id]) => !machineOf(id) || sample.has(machineOf(id)))),
    problems: [],
  }));
  const files = (await Promise.all((await site.jobs(textureSets)).map((job) => job()))).flat();
  await freeCores();
  return files.reduce((sum, [path, file]) => {
    const times = /\/(tiles\/|themes\/|games\/game)\d+\//.test(path) ? machineNumbers.size / sample.size : 1;
    return sum + times * (typeof file === 'string' ? readFileSync(file) : file).length;
  }, 0);
}

export default [
  {
    what: '230 faces: first start to lobby, aim 40 s less install',
    measure: async () => ({ ours: (await figuresOfVisit()).startMs, plain: 27_000 }),
  },
  {
    what: '230 faces: assets before the first tile, aim 3 MB',
    unit: 'MB',
    measure: async () => ({ ours: (await figuresOfVisit()).firstBytes / MB, plain: 3 }),
  },
  {
    what: '230 faces: textures at the end of the lobby, aim 100',
    unit: 'MB',
    measure: async () => ({ ours: (await figuresOfVisit()).textures / MB, plain: 100 }),
  },
  { what: '230 faces: a changed picture shows, aim 1 s', measure: async () => ({ ours: (await figuresOfVisit()).changeMs, plain: 1000 }) },
  {
    what: '230 faces: all assets of a build, aim 600 MB',
    unit: 'MB',
    measure: async () => ({ ours: (await bytesOfBuild()) / MB, plain: 600 }),
  },
] satisfies Row[];
