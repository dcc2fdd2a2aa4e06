import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, dirname, join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

const forPlayers = { 'node_modules/game': { version: '2.0.0' } };
const forTests = { 'node_modules/tests': { version: '1.0.0', dev: true } };
const forMacs = { 'node_modules/mac': { version: '1.0.0', optional: true } };
const wanted = { '': { version: '0.1.0' }, ...forPlayers, ...forTests, ...forMacs };
const all = { ...forPlayers, ...forTests };
const old = { ...all, 'node_modules/game': { version: '1.0.0' } };

test.each([
  { command: 'start', installed: undefined, asks: 'ci --omit=dev', why: 'a fresh clone, and somebody who wants to play' },
  { command: 'test', installed: undefined, asks: 'ci --include=dev', why: 'a fresh clone' },
  { command: 'start', installed: forPlayers, asks: '', why: 'enough to play' },
  { command: 'test', installed: forPlayers, asks: 'install --no-save --include=dev', why: 'what tests need comes now' },
  { command: 'test', installed: all, asks: '', why: 'npm has installed everything, whoever asked it to' },
  { command: 'start', installed: old, asks: 'install --no-save --include=dev', why: 'another version; the tests keep theirs' },
  { command: 'test', installed: all, removed: 'game', asks: 'install --no-save --include=dev', why: 'somebody has removed a folder' },
])('$command: $why', ({ command, installed, removed, asks }) => {
  const folder = mkdtempSync(join(tmpdir(), 'clone-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const write = (file: string, text: string, mode?: number) => {
    mkdirSync(dirname(join(folder, file)), { recursive: true });
    writeFileSync(join(folder, file), text, { mode });
  };
  write('package-lock.json', JSON.stringify({ packages: wanted }));
  if (installed) write('node_modules/.package-lock.json', JSON.stringify({ packages: installed }));
  for (const path of Object.keys(installed ?? {})) if (path !== `node_modules/${removed}`) write(`${path}/package.json`, '{}');
  write('bin/npm', '#!/bin/sh\necho "$@"\nexit 1', 0o755);
  write('tools/run.mjs', readFileSync('tools/run.mjs', 'utf8'));

  const env = { ...process.env, PATH: [join(folder, 'bin'), process.env['PATH']].join(delimiter) };
  const { stdout } = spawnSync(process.execPath, [join(folder, 'tools/run.mjs'), command], { env, encoding: 'utf8' });
  expect(stdout).toBe(asks && `Installing packages …\n${asks} --no-audit --no-fund --loglevel=error\n`);
});
