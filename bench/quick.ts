/** A quick run of benchmarks, so that none breaks unseen. What it measures on a busy computer says nothing. */

import { readFileSync } from 'node:fs';
import { expect, inject, test } from 'vitest';
import { withoutDrawing, withoutPictures } from '../tools/graphics-card.ts';
import { openDoor } from '../tools/serve.ts';
import type { Row, Run } from './row.ts';

const files = Object.entries(import.meta.glob<readonly Row[]>('./*.bench.ts', { import: 'default' }));
const needsBrowser = (file: string): boolean => /'\.\/(game|engine\/browser)\.ts'/.test(readFileSync(`bench/${file}`, 'utf8'));

/** On the client that all tests in a browser share. */
const run: Run = {
  isQuick: true,
  async client() {
    const folder = inject('bundle');
    return {
      folder,
      open: ({ address, answer }) => openDoor(folder, inject('client'), address, { answer, onPhones: withoutDrawing + withoutPictures }),
    };
  },
};

async function tryEach(wanted: typeof files): Promise<void> {
  const rows = (await Promise.all(wanted.map(async ([file, load]) => (await load()).map((row) => ({ file, ...row }))))).flat();
  test.each(rows)('$file: $what', async ({ measure }) => {
    const { ours, plain } = await measure(run);
    expect({ ours, plain }).toSatisfy(() => ours >= 0 && plain > 0);
  });
}

export const tryWithoutBrowser = (): Promise<void> => tryEach(files.filter(([file]) => !needsBrowser(file)));

const inBrowser = files.filter(([file]) => needsBrowser(file));
/** Test files run side by side, so the benchmarks are dealt out to four. Rows and neighbours share what they measure, and stay together. */
export const tryInBrowser = (part: number): Promise<void> =>
  tryEach(inBrowser.filter((_, place) => Math.floor((4 * (place + 1)) / (inBrowser.length + 1)) + 1 === part));
