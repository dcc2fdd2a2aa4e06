/*
 * Tries the benchmarks that need no browser, and loads each one through the command.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { tryWithoutBrowser } from './quick.ts';

await tryWithoutBrowser();

/** It runs without the tests' compiler, which understands more. */
test('the command loads each benchmark', async () => {
  // No row has this name, so just the table's head is printed.
  const args = ['--import', 'tsx', 'tools/bench.ts', 'a row that nobody has'];
  const { stdout } = await promisify(execFile)(process.execPath, args);
  expect(stdout.trim()).toMatch(/^ours +plain +ratio$/);
});
