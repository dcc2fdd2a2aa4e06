import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { bottomPlaceholder } from '../../../lobby/bottom-bar/api.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { provide } from '../../../runtime/inject.ts';
import { read } from '../../../stand-in/testkit.ts';
import { GiftCoupons } from '../gifts/api.ts';
import scenes from './leaderboard.scene.ts';
import { buildScoreboardModel, iconsPerScreen, type ScoreboardMode } from './model.ts';
import { leaderboardPanel } from './panel.ts';
import { LeaderboardServer } from './server.ts';
import { leaderboardStandIn } from './stand-in.ts';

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

test('a friend to whom a gift is on its way is not sent a second one, which would be refused', async () => {
  const server = new GameServer(leaderboardStandIn);
  server.answer(LeaderboardServer.leadersInfo.path, () => ({ leaders: [{ userId: 7, name: 'Ann', score: 5, isFriend: true }] }));
  const { session, screen, see, tap, settle } = await startGame([], server, scenes);
  session.scope.add(provide(IGameSession, () => ({ loginMode: loginModes.WEB_GUEST, userId: '1' }) as IGameSession));
  const sent: (readonly string[])[] = [];
  answer(GiftCoupons, { send: (_, { friendsIds }) => (sent.push(friendsIds), new Promise<never>(() => {})) })(session);
  await leaderboardPanel(session, screen);
  session.get(bottomPlaceholder).state.value = 'SHOWN';
  await tap('giftBtn');
  (await see('IconBtn')).press!.held.emit();
  await settle();
  expect(sent).toEqual([['7']]);
});
