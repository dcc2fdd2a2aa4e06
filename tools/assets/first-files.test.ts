/*
 * Puts a program that kills itself on its first message in place of the asset process, and checks
 * that open requests settle.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { FirstFiles } from './first-files.ts';

test('whoever waits for a file is told when the process is killed, and nobody asks or awaits it any more', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'files-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const program = join(folder, 'killed.mjs');
  writeFileSync(program, `process.on('message', () => process.kill(process.pid, 'SIGKILL'));`);

  const files = new FirstFiles(program);
  const asked = [files.file('480W/tiny.assets.json'), files.file('images/logo.png')];
  await expect(Promise.allSettled(asked)).resolves.toMatchObject([{ status: 'rejected' }, { status: 'rejected' }]);
  expect(files.isThere).toBe(false);
  // Would hang if a killed process left a request open, as `end` waits until none is left.
  await files.end();
});
