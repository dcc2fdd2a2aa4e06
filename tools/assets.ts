/**
 * Builds what the game downloads into `.cache/assets`. Development servers and tests may all want it at once: one of
 * them builds, the others wait and find it done.
 */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';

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

/** Scenes may use anything of the game, so all of its sources count. */
function fingerprint(): string {
  const sum = createHash('sha256');
  for (const folder of ['assets', 'src', 'tools'])
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort())
      if (/\.(ts|json)$/.test(file)) sum.update(file).update(readFileSync(`${folder}/${file}`));
  return sum.digest('hex');
}

mkdirSync('.cache', { recursive: true });
await takeTurn();
const now = fingerprint();
if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== now) {
  await import('./assets-build.ts');
  if (!process.exitCode) writeFileSync(stamp, now);
}
