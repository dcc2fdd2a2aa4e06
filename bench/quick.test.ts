/** A quick run of each benchmark that needs no browser, so that none breaks unseen. What it measures on a busy machine says nothing. */

import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Row, Run } from './row.ts';

const needsBrowser = (file: string) => /'\.\/(game|engine\/browser)\.ts'/.test(readFileSync(`bench/${file}`, 'utf8'));
const files = Object.entries(import.meta.glob<readonly Row[]>('./*.bench.ts', { import: 'default' }));
const run: Run = { isQuick: true, client: () => Promise.reject(new Error('This benchmark needs a browser.')) };

test.each(files.filter(([file]) => !needsBrowser(file)))('%s gives figures', async (_, load) => {
  for (const { what, measure } of await load()) {
    const { ours, plain } = await measure(run);
    expect({ what, hasFigures: ours >= 0 && plain > 0 }).toEqual({ what, hasFigures: true });
  }
});
