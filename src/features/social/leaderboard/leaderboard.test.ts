import { expect, test } from 'vitest';
import { read } from '../../../stand-in/testkit.ts';
import { buildScoreboardModel, iconsPerScreen, type ScoreboardMode } from './model.ts';
import { LeaderboardServer } from './server.ts';

test.each([
  [1000, 180, 20, 5],
  [1190, 150, 50, 7],
  [1150, 150, 50, 5],
  [1200, 90, 110, 7],
])('a viewport of %i with icons of %i and gaps of %i has %i loading reels', (viewport, icon, gap, count) => {
  expect(iconsPerScreen(viewport, icon, gap)).toBe(count);
});

test('among friends the places are counted anew, and the player is always one of them', () => {
  const leader = (userId: string, score: number, isFriend = false) => ({ userId, score, isFriend, name: '', avatar: '', level: 1 });
  const leaders = [leader('me', 5), leader('stranger', 9), leader('friend', 7, true)];
  const places = (mode: ScoreboardMode) => buildScoreboardModel(leaders, mode, 'me').map(({ id, place }) => `${place} ${id}`);
  expect([places('leaders'), places('friends')]).toEqual([
    ['1 stranger', '2 friend', '3 me'],
    ['1 friend', '2 me'],
  ]);
});

test('the server answers without an envelope', async () => {
  const answer = { leaders: [{ userId: 7, name: 'Ann', score: 5 }] };
  const { leaders } = await read(LeaderboardServer.leadersInfo, {}, answer);
  expect(leaders).toMatchObject([{ userId: '7', name: 'Ann', score: 5 }]);
});
