/** A quick run of benchmarks, so that none breaks unseen. What it measures on a busy computer says nothing. */

import { readFileSync } from 'node:fs';
import { expect, inject, test } from 'vitest';
import { test as browserTest } from '../tools/browser-test.ts';
import { withoutDrawing, withoutPictures } from '../tools/graphics-card.ts';
import { openDoor } from '../tools/serve.ts';
import type { Figures, Row, Run } from './row.ts';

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

const rowsOf = async (wanted: typeof files) =>
  (await Promise.all(wanted.map(async ([file, load]) => (await load()).map((row) => ({ file, ...row }))))).flat();

const areFigures = ({ ours, plain }: Figures) => ours >= 0 && plain > 0;

export async function tryWithoutBrowser(): Promise<void> {
  test.for(await rowsOf(files.filter(([file]) => !needsBrowser(file))))('$file: $what', async ({ measure }) => {
    expect(await measure(run)).toSatisfy(areFigures);
  });
}

const inBrowser = files.filter(([file]) => needsBrowser(file));
/** Test files run side by side, so the benchmarks are dealt out to four. Rows and neighbours share what they measure, and stay together. */
export async function tryInBrowser(part: number): Promise<void> {
  const rows = await rowsOf(inBrowser.filter((_, place) => Math.floor((4 * (place + 1)) / (inBrowser.length + 1)) + 1 === part));
  browserTest.for(rows)('$file: $what', async ({ measure }, { browser }) => {
    expect(await measure({ ...run, browser })).toSatisfy(areFigures);
  });
}
