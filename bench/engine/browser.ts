import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { basename } from 'node:path';
import { build } from 'esbuild';
import { chromium, type Page } from 'playwright-core';
import { findChromium } from '../../tools/browser.ts';
import type { Bench } from './page.ts';
import scenes, { type Scene } from './scenes.ts';

declare const bench: Bench;

/** What one engine needs for one scene. Times are ms, `memory` is megabytes. */
export interface Result {
  /** A blank canvas is quick to draw: figures count only together with the right picture. */
  readonly same: boolean;
  readonly script: number;
  readonly between: number;
  readonly first: number;
  readonly memory: number;
  readonly draws: number;
  readonly bytes: number;
}

export const isSame = ({ mean, worst }: { mean: number; worst: number }): boolean => mean < 0.05 && worst < 0.5;

/** Megabytes in use by scripts after garbage collection. */
const heap = async (page: Page) => {
  const session = await page.context().newCDPSession(page);
  for (let i = 0; i < 2; i++) await session.send('HeapProfiler.collectGarbage');
  const usage = (await session.send('Runtime.getHeapUsage')) as { usedSize: number; backingStorageSize?: number };
  await session.detach();
  return (usage.usedSize + (usage.backingStorageSize ?? 0)) / 2 ** 20;
};

/** The canvas of the timed frames: small, so that drawing without a graphics card doesn't drown the script. */
const [width, height] = [320, 180];

export const median = (list: number[]): number => {
  const sorted = list.toSorted((a, b) => a - b);
  return (sorted[(sorted.length - 1) >> 1]! + sorted[sorted.length >> 1]!) / 2;
};
/** A browser of its own, in which engines draw the scenes. `engines` are names and files. */
export async function openBrowser(engines: ReadonlyMap<string, string>, { isQuick = false } = {}) {
  /** In tens of frames: until the browser has compiled everything that runs often, and then for the figures. */
  const [warm, timed] = isQuick ? [0, 1] : [60, 10];
  /** What the pages can ask for, by address. */
  const files = new Map<string, string | Uint8Array>([
    ['/', '<!doctype html><link rel="icon" href="data:,"><script type="module" src="/page.js"></script>'],
  ]);
  scenes.forEach((scene, i) => files.set(`/${i}.json`, JSON.stringify(scene)));
  const bundle = async (entry: string, folder: string) => {
    const { outputFiles } = await build({
      entryPoints: { [basename(entry).replace(/\.\w+$/, '')]: entry },
      bundle: true,
      minify: true,
      splitting: true,
      format: 'esm',
      target: 'es2022',
      write: false,
      outdir: '/',
      logLevel: 'error',
    });
    for (const { path, contents } of outputFiles) files.set(`${folder}/${basename(path)}`, contents);
    return `${folder}/${basename(entry).replace(/\.\w+$/, '.js')}`;
  };
  await bundle(`${import.meta.dirname}/page.ts`, '');
  const entries = new Map<string, string>();
  for (const [name, path] of engines) entries.set(name, await bundle(path, `/${name}`));

  const server = createServer((request, response) => {
    const url = request.url!;
    const type = url.endsWith('.js') ? 'text/javascript' : url.endsWith('.json') ? 'application/json' : 'text/html';
    response.writeHead(files.has(url) ? 200 : 404, {
      'content-type': type,
      'cache-control': 'no-store',
      // Both are needed for a clock finer than 0.1 ms.
      'cross-origin-opener-policy': 'same-origin',
      'cross-origin-embedder-policy': 'require-corp',
    });
    response.end(files.get(url));
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  const home = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;

  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--disable-background-networking', '--disable-gpu-shader-disk-cache'],
  });

  const newPage = async () => {
    const page = await browser.newPage();
    page.on('pageerror', (error) => console.error(error));
    page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
    return page;
  };
  const open = async (scene: Scene, width: number, height: number) => {
    const page = browser.contexts()[0]?.pages()[0] ?? (await newPage());
    await page.goto(home);
    await page.waitForFunction(() => 'bench' in globalThis);
    const url = `/${scenes.indexOf(scene)}.json`;
    await page.evaluate(([url, width, height]) => bench.load(url, width, height), [url, width, height] as const);
    return page;
  };

  /** A quick run takes the same page again: new ones would take a third of its time. */
  const leave = async (page: Page) => {
    if (!isQuick) await page.context().close();
  };

  const measure = async (engine: string, scene: Scene, model: string[]): Promise<Result> => {
    const page = await open(scene, width, height);
    const before = await heap(page);
    const first = await page.evaluate((url) => bench.start(url), entries.get(engine)!);
    await page.evaluate((tens) => bench.time(tens), warm);
    const times = await page.evaluate((tens) => bench.time(tens), timed);
    const same = scene.isUncompared || isSame(await page.evaluate((model) => bench.compare(model), model));
    const memory = (await heap(page)) - before;
    const { draws, bytes } = await page.evaluate(() => bench.count());
    await page.evaluate(() => bench.stop());
    await leave(page);
    return { same, script: median(times.script), between: median(times.between), first, memory, draws, bytes };
  };

  /** What the last two timed frames have to look like; with one alone, an engine could skip every other frame. */
  const modelOf = async (scene: Scene) => {
    const page = await open(scene, width, height);
    await page.evaluate((url) => bench.start(url), entries.get('bare')!);
    const frames = (warm + timed) * 10;
    const model = await page.evaluate((times) => bench.show(times), [(frames - 1) / 60, frames / 60]);
    await leave(page);
    return model;
  };

  const close = async () => {
    await browser.close();
    server.close();
  };
  return { entries, open, measure, modelOf, close };
}
