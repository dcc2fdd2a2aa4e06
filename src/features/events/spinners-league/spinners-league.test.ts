import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { days, hours, seasonAt } from '../../../stand-in/time.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { SpinnersLeague } from './api.ts';
import { getUserFullName, progressOf } from './model.ts';
import { spinnersLeague } from './module.ts';
import { SpinnersLeagueRunUpdated, SpinnersLeagueServer } from './server.ts';
import { league, scorePoints, spinnerOf, spinnersLeagueStandIn } from './stand-in.ts';
import { activeRun } from './state.ts';
import { tryRunProgress } from './widget.ts';

function newServer(given: (player: Player) => void = () => {}): GameServer {
  const server = new GameServer(spinnersLeagueStandIn, userBonusStandIn);
  server.change((player) => {
    switchFor(player, { spinnersLeague: true });
    given(player);
  });
  return server;
}
const joined = (points: number) => (player: Player) => {
  spinnerOf(player).joined = true;
  league.add(player, points);
};

/** To its first hours: in the last one nobody may join. */
const goToItsWeek = (server: GameServer) => server.skip(seasonAt({ days: 28 }).endsAt + hours(1) - clock.now());

test('who joins stands on the board with the points of their spins', async () => {
  const server = newServer();
  goToItsWeek(server);
  const { session, tap, see } = await startGame([spinnersLeague], server);
  await tap('sceneWelcome@.object#okBtn');
  await tap('sceneThreshold@.object#okBtn');
  await see('ownRankTxt');
  server.spin({ machine: 1, bet: 5000, win: 60_000 });
  await expect.poll(async () => (await see('ownScoreTxt')).text).toBe('league_points');
  expect(session.get(activeRun).value?.user).toMatchObject({
    lastAddedScore: session.get(activeRun).value!.user.score,
    lastAddedScoreSource: 'BIG_WIN',
  });
});

test('who closes the note about the first points has joined, and is not led to the board', async () => {
  const server = newServer();
  goToItsWeek(server);
  const { session, screen, tap } = await startGame([spinnersLeague], server);
  await tap('sceneWelcome@.object#closeBtn');
  const visit = session.ask(SpinnersLeague.openInfo, { activationSource: 'test' });
  await tap('sceneWelcome@.object#okBtn');
  await tap('sceneThreshold@.object#closeBtn');
  await visit;
  expect([session.get(activeRun).value?.joined, screen.find('ownRankTxt')]).toEqual([true, undefined]);
});

test('points never fall, however late and often messages come', async () => {
  const server = newServer(joined(100));
  const { session, say } = await startGame([spinnersLeague], server);
  const { run: early } = JSON.parse(JSON.stringify(await session.ask(SpinnersLeagueServer.activeRun))) as { run: object };
  server.change((player) => scorePoints(player, 50));
  await expect.poll(() => session.get(activeRun).value?.user.score).toBe(150);
  for (let i = 0; i < 2; i++) say(SpinnersLeagueRunUpdated.type, early);
  expect(session.get(activeRun).value?.user).toMatchObject({ score: 150, lastAddedScore: 50 });
});

test('a run that ends over its open board closes it, and its prize is collected once', async () => {
  const server = newServer(joined(1_000_000));
  const { session, tap, see } = await startGame([spinnersLeague], server);
  const visit = session.ask(SpinnersLeague.openInfo, { activationSource: 'test' });
  await see('ownRankTxt');
  server.skip(days(7));
  await visit;
  const before = server.change(({ coins }) => coins);
  await tap('sceneWinningPopup@.object#okBtn');
  await expect.poll(() => server.change(({ coins }) => coins)).toBeGreaterThan(before);
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
  await expect.poll(async () => (await session.ask(SpinnersLeagueServer.lastResult)).result?.isSeen).toBe(true);
  await session.get(userBonuses).refresh();
  expect(session.get(userBonuses).getBonuses('SPINNERS_LEAGUE')).toEqual([]);
});

test('between two leagues there is none to join, but the result of the last one', async () => {
  const server = new GameServer(spinnersLeagueStandIn, userBonusStandIn);
  goToItsWeek(server);
  server.change((player) => {
    player.level = 60;
    joined(30)(player);
  });
  server.skip(days(7));
  const { session, see } = await startGame([spinnersLeague], server);
  expect((await see('sceneNoRewards@.object#rankTxt')).text).toMatch(/^#\d+$/);
  expect(session.get(activeRun).value).toBeUndefined();
});

test('who has won nothing hears their place', async () => {
  const server = newServer(joined(30));
  server.skip(days(7));
  const { see } = await startGame([spinnersLeague], server);
  expect((await see('sceneNoRewards@.object#rankTxt')).text).toMatch(/^#\d+$/);
});

test('beside the reels the player sees their place', async () => {
  const server = newServer(joined(60));
  const game = await startGame([spinnersLeague], server);
  const current = { machine: 1, totalBet: 2000, baseTotalBet: 2000, betIndex: 0, totalBets: [2000], maxTotalBet: 2000 };
  answer(Machines, { current: () => current })(game.session);
  game.leaveLobby();
  const { leagueWidget } = await import('./widget.ts');
  leagueWidget(game.session, game.screen);
  const rank = () => game.session.get(activeRun).value?.user.rank;
  await expect.poll(async () => (await game.see('rankTxt')).text).toBe(`#${rank()}`);
  const before = rank()!;
  server.change((player) => scorePoints(player, 1_000_000));
  await expect.poll(async () => (await game.see('rankTxt')).text).toBe('#1');
  expect(before).toBeGreaterThan(1);
});

test.each([
  [30, 80, 0.3],
  [80, 30, 0],
  [30, 30, undefined],
])('the bar goes from %i to %i percent without running back', async (from, to, start) => {
  const { session } = await startGame([], new GameServer());
  const values: number[] = [];
  const bar = {
    set value(now: number) {
      values.push(now);
    },
    get value() {
      return values.at(-1) ?? from / 100;
    },
  };
  await tryRunProgress(session, bar, to);
  expect([values[0], values.at(-1)]).toEqual(start === undefined ? [undefined, undefined] : [start, to / 100]);
});

test.each([
  ['onto the board', false, 10, 50],
  ['to the player before', true, 150, 75],
  ['at its end', true, 400, 100],
])('the way %s', (_, inBoard, score, percent) => {
  const places = [{ score: 300 }, { score: 200 }, { score: 150 }];
  expect(progressOf({ inBoard, scoreThreshold: 20, user: { score } as never }, places)).toBe(percent);
});

test('who comes too late for a run looks at its board', async () => {
  const server = newServer();
  const { run } = (await server.ask(SpinnersLeagueServer.activeRun))!;
  server.answer(SpinnersLeagueServer.activeRun.path, () => ({ run: { ...run, timeLeftToJoinRunMs: 0 } }));
  const { session, see } = await startGame([spinnersLeague], server);
  session.start((me) => me.ask(SpinnersLeague.openInfo, { activationSource: 'test' }));
  expect((await see('ownRankTxt')).text).toBe('');
});

test.each([
  ['123456789', '', '', 'Spinner 6789'],
  ['42', '', '', 'Spinner 42'],
  ['1', 'Ana', 'Lima', 'Ana Lima'],
])('player %s is called', (userId, firstName, lastName, name) =>
  expect(getUserFullName({ userId, userInfo: { firstName, lastName, photoUrl: '' } })).toBe(name),
);
