/** A quick run of benchmarks, so that none breaks unseen. What it measures on a busy computer says nothing. */

import { readFileSync } from 'node:fs';
import { expect, inject, test } from 'vitest';
import { openDoor } from '../tools/serve.ts';
import type { Row, Run } from './row.ts';

const files = Object.entries(import.meta.glob<readonly Row[]>('./*.bench.ts', { import: 'default' }));
export const needsBrowser = (file: string): boolean => /'\.\/(game|engine\/browser)\.ts'/.test(readFileSync(`bench/${file}`, 'utf8'));

/** On the client that all tests in a browser share. */
const run: Run = {
  isQuick: true,
  async client() {
    const folder = inject('bundle');
    return { folder, open: (server) => openDoor(folder, inject('client'), server) };
  },
};

export async function tryBenchmarks(isWanted: (file: string) => boolean): Promise<void> {
  const wanted = files.filter(([file]) => isWanted(file));
  const rows = await Promise.all(wanted.map(async ([file, load]) => (await load()).map((row) => ({ file, ...row }))));
  test.each(rows.flat())('$file: $what', async ({ measure }) => {
    const { ours, plain } = await measure(run);
    expect({ ours, plain }).toSatisfy(() => ours >= 0 && plain > 0);
  });
}
