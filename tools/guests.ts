import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { playGuests } from '../local/server/guests.ts';
import { consoleTarget, LogManager } from '../src/runtime/log.ts';

/** `node tools/run.mjs guests 100 60`: so many guests play for so many seconds on a bad network; then every coin, gem and item is counted. */
const [count = 100, seconds = 60] = process.argv.slice(2).map(Number);
LogManager.DEFAULT.addTarget('FATAL', 'FATAL', consoleTarget()); // trouble is what we are here for
const folder = mkdtempSync(join(tmpdir(), 'guests-'));
try {
  const { spins, wrong } = await playGuests(count, seconds * 1000, join(folder, 'players.db'));
  console.log(wrong.join('\n') || `${count} guests spun ${spins} times, and every coin, gem and item is where it should be.`);
  if (wrong.length) process.exitCode = 1;
} finally {
  rmSync(folder, { recursive: true });
}
