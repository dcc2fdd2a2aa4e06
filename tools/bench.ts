import { readdirSync } from 'node:fs';
import { fullRun } from '../bench/clients.ts';
import type { Row } from '../bench/row.ts';

/**
 * One table of all `bench/*.bench.ts`. `npm run bench runtime host` runs those whose names hold one of the words, and
 * `npm run bench "spin's answer"`, which no file is called, the rows that do.
 */
const words = process.argv.slice(2);
const isWanted = (name: string) => words.length === 0 || words.some((word) => name.includes(word));
const all = readdirSync('bench').filter((name) => name.endsWith('.bench.ts'));
const named = all.filter(isWanted);
const print = (what: string, ours: string, plain: string, ratio: string, note = '') =>
  console.log(`${what.padEnd(60)}${ours.padStart(13)}${plain.padStart(13)}${ratio.padStart(8)}${note && `  ${note}`}`);
const figure = (value: number, unit: string) => `${Number(value.toPrecision(3))} ${unit}`;

print('', 'ours', 'plain', 'ratio');
for (const file of named.length > 0 ? named : all) {
  const { default: rows } = (await import(`../bench/${file}`)) as { readonly default: readonly Row[] };
  for (const { what, unit = 'ms', measure } of named.length > 0 ? rows : rows.filter((row) => isWanted(row.what)))
    // One that fails keeps none from the others.
    try {
      const { ours, plain, note } = await measure(fullRun);
      print(what, figure(ours, unit), figure(plain, unit), (ours / plain).toFixed(2), note);
    } catch (error) {
      print(what, 'failed', '', '');
      console.error(error);
      process.exitCode = 1;
    }
}
process.exit(); // the clients would serve for ever
