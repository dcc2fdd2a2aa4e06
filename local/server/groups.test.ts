import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { int, list, text } from '../../src/runtime/record.ts';
import { get, message, post, server } from '../../src/runtime/server.ts';
import { groups } from '../../src/stand-in/groups.ts';
import { refuse } from '../../src/stand-in/refusal.ts';
import { standIn } from '../../src/stand-in/stand-in.ts';
import { Headless } from './headless.ts';
import { startServer } from './web.ts';

const ClubServer = server('stage_data:test_club', {
  join: post('club/join', {}, {}),
  say: post('club/say', { line: text }, {}),
  members: get('club/members', {}, { members: list({ id: int, name: text }) }),
});
const Said = message('test.club.said', { line: text });
const clubs = groups('test club', { holds: 5, first: () => void clubs.open({}, clubs.newcomers(3), 'club') });
const club = () => clubs.find('club')!;
const clubStandIn = standIn(ClubServer, {
  join: (player) => (clubs.join(club(), player) ? {} : refuse(409, 'The club is full.')),
  say: (_, { line }) => (clubs.tell(club(), Said, { line }), {}),
  members: () => ({ members: clubs.people(club()) }),
});

test('of three who join at the same moment two find room, they hear each other at once, and the next server knows them', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'groups-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const start = (port = 0) => startServer({ port, file: join(folder, 'players.db'), routes: Object.values(clubStandIn) });
  const before = await start();
  const sessions = await Promise.all([1, 2, 3].map(() => new Headless(before.address).play()));
  const joined = await Promise.allSettled(sessions.map((session) => session.ask(ClubServer.join)));
  const members = sessions.filter((_, i) => joined[i]!.status === 'fulfilled');
  const heard = sessions.map((session) => {
    const lines: string[] = [];
    session.on(Said, ({ line }) => void lines.push(line));
    return lines;
  });
  await members[0]!.ask(ClubServer.say, { line: 'Hello!' });
  const hello = joined.map(({ status }) => (status === 'fulfilled' ? ['Hello!'] : []));
  await expect.poll(() => heard).toEqual(hello);
  const { members: known } = await members[1]!.ask(ClubServer.members);

  await before.close();
  const after = await start(Number(new URL(before.address).port));
  const again = await members[1]!.ask(ClubServer.members);
  for (const session of sessions) session.end();
  await after.close();
  expect([members.length, known.length, again.members]).toEqual([2, 5, known]);
});
