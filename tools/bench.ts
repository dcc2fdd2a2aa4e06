import { readdirSync } from 'node:fs';
import { fullRun } from '../bench/clients.ts';
import type { Row } from '../bench/row.ts';

/** One table of all `bench/*.bench.ts`; `npm run bench runtime host` runs those whose names hold one of the words. */
const words = process.argv.slice(2);
const print = (what: string, ours: string, plain: string, ratio: string, note = '') =>
  console.log(`${what.padEnd(60)}${ours.padStart(13)}${plain.padStart(13)}${ratio.padStart(8)}${note && `  ${note}`}`);
const figure = (value: number, unit: string) => `${Number(value.toPrecision(3))} ${unit}`;
const isWanted = (name: string) => name.endsWith('.bench.ts') && (words.length === 0 || words.some((word) => name.includes(word)));

print('', 'ours', 'plain', 'ratio');
for (const file of readdirSync('bench').filter(isWanted)) {
  const { default: rows } = (await import(`../bench/${file}`)) as { readonly default: readonly Row[] };
  for (const { what, unit = 'ms', measure } of rows)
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
