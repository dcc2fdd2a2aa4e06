import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { playTogether } from '../local/server/crowd/play.ts';
import { playGuests } from '../local/server/guests.ts';
import { consoleTarget, LogManager } from '../src/runtime/log.ts';
import { GameServer } from './game-server.ts';

/**
 * `node tools/run.mjs guests 100 60`: so many guests play for so many seconds on a bad network; then every coin, gem and item is counted.
 * With `--kills 5` the network is good, but the server is killed so often while they play together. `--seed 7` tries other chances.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { kills: { type: 'string', default: '0' }, seed: { type: 'string', default: '1' } },
});
const [count = 100, seconds = 60] = positionals.map(Number);
const kills = Number(values.kills);
LogManager.DEFAULT.addTarget('FATAL', 'FATAL', consoleTarget()); // trouble is what we are here for
const folder = mkdtempSync(join(tmpdir(), 'guests-'));
const file = join(folder, 'players.db');

async function playWhileKilled() {
  const server = await GameServer.start(file);
  const between = (seconds * 1000) / (kills + 1);
  return playTogether(server, file, { guests: count, kills, between, seed: Number(values.seed) }).finally(() => server.close());
}

try {
  const { wrong, ...done } = kills > 0 ? await playWhileKilled() : await playGuests(count, seconds * 1000, file);
  console.log(wrong.join('\n') || `For ${count} guests everything is where it should be, after ${JSON.stringify(done)}.`);
  if (wrong.length) process.exitCode = 1;
} finally {
  rmSync(folder, { recursive: true });
}
