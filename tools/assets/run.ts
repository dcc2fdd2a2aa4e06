import { type ChildProcess, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { sourcesOfAssets } from './sources.ts';

const lock = '.cache/assets.lock';
const stamp = '.cache/assets.stamp';

let next: ChildProcess | undefined;
const begin = () =>
  spawn(process.execPath, ['--import', 'tsx', 'tools/assets/process.ts'], { stdio: ['ignore', 'inherit', 'inherit', 'ipc'] });
/** Gets the next build going up to where it needs the drawings, so that a change shows at once. */
export const prepareAssets = () => void (next ??= begin());

/**
 * Builds what the game downloads into `.cache/assets`. Servers and tests may all want it at once: one of them builds, the
 * others wait and find it done.
 */
export const buildAssets = (): Promise<void> =>
  inTurn(async () => {
    const now = fingerprint();
    if (existsSync(stamp) && readFileSync(stamp, 'utf8') === now) return;
    const build = next ?? begin();
    next = undefined;
    build.send('build');
    const [code] = await once(build, 'exit');
    if (code) throw new Error('The asset build failed; its messages stand above.');
    writeFileSync(stamp, now);
  });

/** Changes what was built. The next build makes it whole again. */
export const touchUpAssets = (work: () => Promise<void>): Promise<void> =>
  inTurn(() => {
    rmSync(stamp, { force: true });
    return work();
  });

async function inTurn(work: () => Promise<void>): Promise<void> {
  mkdirSync('.cache', { recursive: true });
  while (!takeTurn()) await setTimeout(200);
  try {
    await work();
  } finally {
    rmSync(lock, { force: true });
  }
}

function takeTurn(): boolean {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' });
    return true;
  } catch {
    if (existsSync(lock) && !isAlive(Number(readFileSync(lock, 'utf8')))) rmSync(lock, { force: true });
    return false;
  }
}
const isAlive = (id: number) => {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
};

function fingerprint(): string {
  const sum = createHash('sha256');
  for (const [file, text] of [...sourcesOfAssets()].sort()) sum.update(file).update(text);
  return sum.digest('hex');
}
