import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameServer } from '../../../tools/game-server.ts';
import { playTogether } from './play.ts';

test('nothing is lost or doubled when the server is killed while guests found clans, trade, pair up and sit in rooms', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'crowd-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'players.db');
  const server = await GameServer.start(file);
  onTestFinished(() => server.close());
  const { done, wrong } = await playTogether(server, file, { guests: 12, kills: 1, between: 3000, seed: 7 });
  expect(wrong).toEqual([]);
  expect(Object.keys(done)).toEqual(expect.arrayContaining(['spin', 'visitRoom', 'giveCard', 'invite', 'foundClan']));
});
