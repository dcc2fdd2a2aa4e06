/** A quick run of benchmarks, so that none breaks unseen. What it measures on a busy machine says nothing. */

import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Row, Run } from './row.ts';

const playsTheGame = (file: string) => /'\.\/(game|engine\/browser)\.ts'/.test(readFileSync(`bench/${file}`, 'utf8'));
const files = Object.entries(import.meta.glob<readonly Row[]>('./*.bench.ts', { import: 'default' }));

/** With a client those that play the game in a browser, otherwise all others. */
export async function tryBenchmarks(client?: Run['client']): Promise<void> {
  const run: Run = { isQuick: true, client: client ?? (() => Promise.reject(new Error('This benchmark needs a browser.'))) };
  const wanted = files.filter(([file]) => playsTheGame(file) === Boolean(client));
  const rows = await Promise.all(wanted.map(async ([file, load]) => (await load()).map((row) => ({ file, ...row }))));
  test.each(rows.flat())('$file: $what', async ({ measure }) => {
    const { ours, plain } = await measure(run);
    expect({ ours, plain }).toSatisfy(() => ours >= 0 && plain > 0);
  });
}
