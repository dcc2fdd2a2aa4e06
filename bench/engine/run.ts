import { mkdir, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { basename, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { build } from 'esbuild';
import { chromium, type Page } from 'playwright-core';
import type { Bench } from './page.ts';
import scenes, { type Scene } from './scenes.ts';

declare const bench: Bench;

const { values: options } = parseArgs({
  options: {
    adapter: { type: 'string', multiple: true, default: [] },
    only: { type: 'string', default: '' },
    rounds: { type: 'string', default: '7' },
    shots: { type: 'boolean', default: false },
  },
});

const here = import.meta.dirname;
/** Where pictures go, to look at them. */
const shots = `${here}/../../.cache/bench`;
const peers = ['pixi', 'phaser'];
const engines = new Map(['bare', ...peers, 'ours'].map((name) => [name, `${here}/engines/${name}.ts`]));
for (const entry of options.adapter) {
  const [name, path = ''] = entry.split('=');
  engines.set(name!, resolve(path));
}
const chosen = scenes.filter(({ name }) => name.includes(options.only));

/** What the pages can ask for, by address. */
const files = new Map<string, string | Uint8Array>([
  ['/', '<!doctype html><link rel="icon" href="data:,"><script type="module" src="/page.js"></script>'],
]);
chosen.forEach((scene, i) => files.set(`/${i}.json`, JSON.stringify(scene)));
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
await bundle(`${here}/page.ts`, '');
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
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--disable-background-networking', '--disable-gpu-shader-disk-cache'],
});

const open = async (scene: Scene, width: number, height: number) => {
  const page = await browser.newPage();
  page.on('pageerror', (error) => console.error(error));
  page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
  await page.goto(home);
  await page.waitForFunction(() => 'bench' in globalThis);
  const url = `/${chosen.indexOf(scene)}.json`;
  await page.evaluate(([url, width, height]) => bench.load(url, width, height), [url, width, height] as const);
  return page;
};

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
/** In tens of frames: until the browser has compiled everything that runs often, and then for the figures. */
const [warm, timed] = [20, 10];

/** A blank canvas is quick to draw: figures count only together with the right picture. */
const isSame = ({ mean, worst }: { mean: number; worst: number }) => mean < 0.05 && worst < 0.5;

const measure = async (engine: string, scene: Scene, model: string[]) => {
  const page = await open(scene, width, height);
  const before = await heap(page);
  const first = await page.evaluate((url) => bench.start(url), entries.get(engine)!);
  await page.evaluate((tens) => bench.time(tens), warm);
  const times = await page.evaluate((tens) => bench.time(tens), timed);
  const same = isSame(await page.evaluate((model) => bench.compare(model), model));
  const memory = (await heap(page)) - before;
  const { draws, bytes } = await page.evaluate(() => bench.count());
  await page.evaluate(() => bench.stop());
  await page.context().close();
  return { same, script: median(times.script), between: median(times.between), first, memory, draws, bytes };
};
type Result = Awaited<ReturnType<typeof measure>>;

/** What the last two timed frames have to look like; with one alone, an engine could skip every other frame. */
const modelOf = async (scene: Scene) => {
  const page = await open(scene, width, height);
  await page.evaluate((url) => bench.start(url), entries.get('bare')!);
  const frames = (warm + timed) * 10;
  const model = await page.evaluate((times) => bench.show(times), [(frames - 1) / 60, frames / 60]);
  await page.context().close();
  return model;
};

const median = (list: number[]) => {
  const sorted = list.toSorted((a, b) => a - b);
  return (sorted[(sorted.length - 1) >> 1]! + sorted[sorted.length >> 1]!) / 2;
};
const print = (rows: string[][]) => {
  const widths = rows[0]!.map((_, column) => Math.max(...rows.map((row) => row[column]!.length)));
  rows.splice(
    1,
    0,
    widths.map((width, column) => '-'.repeat(width - 1) + (column > 1 ? ':' : '-')),
  );
  for (const row of rows) {
    const cells = row.map((cell, column) => (column > 1 ? cell.padStart(widths[column]!) : cell.padEnd(widths[column]!)));
    console.log(`| ${cells.join(' | ')} |`);
  }
};

const compare = async () => {
  const rounds = Number(options.rounds);
  const names = [...engines.keys()];
  const results = new Map<string, Result[]>();
  const of = (engine: string, scene: Scene) => results.get(`${engine} ${scene.name}`)!;
  const models = new Map<Scene, string[]>();
  for (const scene of chosen) models.set(scene, await modelOf(scene));
  for (let round = 0; round < rounds; round++) {
    for (const scene of chosen) {
      // Every engine gets every place in the order.
      const order = names.map((_, i) => names[(i + round) % names.length]!);
      for (const engine of order) {
        const key = `${engine} ${scene.name}`;
        results.set(key, [...(results.get(key) ?? []), await measure(engine, scene, models.get(scene)!)]);
      }
    }
    process.stderr.write(`round ${round + 1} of ${rounds}\n`);
  }

  const rows = [
    ['scene', 'engine', 'script ms', '÷ best peer', 'range', '÷ bare', 'heap MB', '÷ best peer', 'first ms', '÷ best peer'].concat(
      'between ms',
      'draws',
      'KB sent',
    ),
  ];
  for (const scene of chosen) {
    for (const engine of names) {
      const own = of(engine, scene);
      const title = [engine === names[0] ? scene.name : '', engine];
      if (!own.every(({ same }) => same)) {
        rows.push([...title, 'another picture', ...rows[0]!.slice(3).map(() => '')]);
        process.exitCode = 1;
        continue;
      }
      type Pick = (result: Result) => number;
      const middle = (pick: Pick, digits: number) => median(own.map(pick)).toFixed(digits);
      /** Round by round, so that a slow minute of the machine hits both sides. */
      const ratios = (pick: Pick, others: string[]) => {
        const best = others.map((other) => of(other, scene).map(pick)).sort((a, b) => median(a) - median(b))[0]!;
        return own.map((result, i) => pick(result) / best[i]!);
      };
      const script = ratios((result) => result.script, peers);
      rows.push([
        ...title,
        middle((result) => result.script, 3),
        median(script).toFixed(2),
        `${Math.min(...script).toFixed(2)}–${Math.max(...script).toFixed(2)}`,
        median(ratios((result) => result.script, ['bare'])).toFixed(2),
        middle(({ memory }) => memory, 1),
        median(ratios(({ memory }) => memory, peers)).toFixed(2),
        middle(({ first }) => first, 0),
        median(ratios(({ first }) => first, peers)).toFixed(2),
        middle(({ between }) => between, 2),
        middle(({ draws }) => draws, 0),
        middle(({ bytes }) => bytes / 1024, 0),
      ]);
    }
  }
  print(rows);
};

const shoot = async () => {
  await mkdir(shots, { recursive: true });
  const rows = [['scene', 'engine', 'difference to bare, %', 'in the worst square']];
  for (const scene of chosen) {
    let model: string[] | undefined;
    for (const [engine, entry] of entries) {
      const page = await open(scene, scene.width, scene.height);
      await page.evaluate((url) => bench.start(url), entry);
      const pictures = await page.evaluate(() => bench.show([0.65, 1.3]));
      model ??= pictures;
      const difference = await page.evaluate((other) => bench.compare(other), model);
      await writeFile(`${shots}/${scene.name.replace(/\W+/g, '-')}-${engine}.png`, pictures[1]!.split(',')[1]!, 'base64');
      await page.context().close();
      rows.push([scene.name, engine, difference.mean.toFixed(3), difference.worst.toFixed(2)]);
      if (!isSame(difference)) process.exitCode = 1;
    }
  }
  print(rows);
};

await (options.shots ? shoot() : compare());
await browser.close();
server.close();
