/**
 * Builds what the game downloads into `.cache/assets`. Development servers and tests may all want it at once: one of
 * them builds, the others wait and find it done.
 */
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { sourcesOfAssets } from './assets-sources.ts';

if (process.argv.includes('--wait')) {
  const leave = () => process.exit();
  process.once('disconnect', leave); // whoever has started this has gone
  await Promise.all([import('sharp'), import('@resvg/resvg-js'), once(process, 'message')]);
  process.off('disconnect', leave).disconnect();
}

const lock = '.cache/assets.lock';
const stamp = '.cache/assets.stamp';

const isAlive = (process_: number) => {
  try {
    return process.kill(process_, 0);
  } catch {
    return false;
  }
};
async function takeTurn(): Promise<void> {
  for (;;)
    try {
      writeFileSync(lock, String(process.pid), { flag: 'wx' });
      process.on('exit', () => rmSync(lock, { force: true }));
      return;
    } catch {
      if (existsSync(lock) && !isAlive(Number(readFileSync(lock, 'utf8')))) rmSync(lock, { force: true });
      else await setTimeout(100);
    }
}

function fingerprint(): string {
  const sum = createHash('sha256');
  for (const [file, text] of [...sourcesOfAssets()].sort()) sum.update(file).update(text);
  return sum.digest('hex');
}

mkdirSync('.cache', { recursive: true });
await takeTurn();
const now = fingerprint();
if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== now) {
  await import('./assets-build.ts');
  if (!process.exitCode) writeFileSync(stamp, now);
}
