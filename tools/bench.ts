import { readdirSync } from 'node:fs';
import type { Row } from '../bench/row.ts';

/** One table of all `bench/*.bench.ts`; `npm run bench runtime` runs those whose name holds the word. */
const [word = ''] = process.argv.slice(2);
const print = (what: string, ours: string, plain: string, ratio: string) =>
  console.log(`${what.padEnd(52)}${ours.padStart(13)}${plain.padStart(13)}${ratio.padStart(8)}`);
const figure = (value: number, unit: string) => `${Number(value.toPrecision(3))} ${unit}`;

print('', 'ours', 'plain', 'ratio');
for (const file of readdirSync('bench').filter((name) => name.endsWith('.bench.ts') && name.includes(word))) {
  const { default: rows } = (await import(`../bench/${file}`)) as { readonly default: readonly Row[] };
  for (const { what, unit = 'ms', measure } of rows) {
    const { ours, plain } = await measure();
    print(what, figure(ours, unit), figure(plain, unit), (ours / plain).toFixed(2));
  }
}
