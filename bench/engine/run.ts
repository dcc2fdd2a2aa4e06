import { mkdir, writeFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { isSame, median, openBrowser, type Result } from './browser.ts';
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

const { entries, open, measure, modelOf, close } = await openBrowser(engines);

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
      if (!scene.isUncompared && !isSame(difference)) process.exitCode = 1;
    }
  }
  print(rows);
};

await (options.shots ? shoot() : compare());
await close();
