import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { playGuests } from '../local/server/guests.ts';
import { startServer } from '../local/server/web.ts';
import { consoleTarget, LogManager } from '../src/runtime/log.ts';

/** `node tools/run.mjs guests 100 60`: so many guests play for so many seconds on a bad network; then every coin is counted. */
const [count = 100, seconds = 60] = process.argv.slice(2).map(Number);
LogManager.DEFAULT.addTarget('FATAL', 'FATAL', consoleTarget()); // trouble is what we are here for
const folder = mkdtempSync(join(tmpdir(), 'guests-'));
const server = await startServer({ control: true, file: join(folder, 'players.db') });
try {
  const { spins, wrong } = await playGuests(server.address, count, seconds * 1000);
  console.log(wrong.join('\n') || `${count} guests spun ${spins} times, and every coin is where it should be.`);
  if (wrong.length) process.exitCode = 1;
} finally {
  await server.close();
  rmSync(folder, { recursive: true });
}
