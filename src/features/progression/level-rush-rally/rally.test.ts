import { expect, onTestFinished, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { amountOf } from '../../../stand-in/inventory.ts';
import { hours } from '../../../stand-in/time.ts';
import { moveTo } from '../../../stand-in/worlds.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { UserBonusServer } from '../../../store/user-bonuses/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { levelUpStandIn } from '../level-up/stand-in.ts';
import { LevelRushRally } from './api.ts';
import { levelRushRallyModule } from './module.ts';
import { LevelRushRallyServer } from './server.ts';
import { levelRushRallyStandIn, rallyOf, reachPodium } from './stand-in.ts';
import { failedFlowActive, keepSpinning, shownRally } from './state.ts';

/** A player of level 13 who races from a rally's first hour on, and has reached so many podiums. */
async function race(podiums = 0) {
  const server = new GameServer(levelRushRallyStandIn, userBonusStandIn, paymentPageStandIn, levelUpStandIn);
  const reach = () =>
    server.change((player) => {
      // Puts the level exactly on the target, the lowest that `reachPodium` accepts; one level
      // less and it would return without a podium.
      player.level = rallyOf(player).milestone.finishLevel;
      reachPodium(player);
    });
  server.change((player) => {
    switchFor(player, { 'level-rush-rally.level-rush-rally-client-feature': true });
    player.level = 13;
  });
  // The run made here belongs to the old season. Skipping to its end gives the game a new run,
  // with the first stage's full 24 hours ahead.
  server.skip(server.change((player) => rallyOf(player).season.endsAt) - clock.now());
  const game = await startGame([levelRushRallyModule], server);
  const shown = game.session.get(shownRally);
  await expect.poll(() => shown.value.current?.status).toBe('RUNNING');
  await game.tap('closeBtn'); // of the promo
  for (let i = 0; i < podiums; i++) {
    // A podium halts the race until it is decided, so each further one needs an answer about the
    // one before. With 3 podiums: reach 0, answer 0, reach 1, answer 1, reach 2.
    if (i > 0) await server.ask(LevelRushRallyServer.keepSpinning, { challengeId: shown.value.current!.challengeId, podium: i - 1 });
    reach();
  }
  const boards: unknown[] = [];
  // `levelUpMilestone` holds the podium's index, counted from 0, so `[0]` below means the board of
  // the first podium.
  game.session.on(LevelRushRally.bonusCollected, ({ skuUnitResults: [first] }) =>
    boards.push(Number(first!.skuUnit.skuData['levelUpMilestone'] ?? 0)),
  );
  const boardsHeld = () => server.change((player) => amountOf(player, SkuId.PACHINKO));
  return { ...game, server, shown, boards, boardsHeld };
}

test('on a podium the player races on, towards a level further up', async () => {
  const { tap, shown, session } = await race(1);
  await tap('nextBtn');
  await tap('keepSpinningBtn');
  await expect.poll(() => shown.value.current?.currentMilestone.index).toBe(1);
  const next = await session.ask(LevelRushRally.milestone);
  // From level 13 the first target is at least 14, and the player now stands on it. The next lies
  // at least one level higher, so at 15 or more.
  expect(next!.finishLevel).toBeGreaterThan(14);
});

test('or leaves, and gets the board once, however often they tap', async () => {
  const { tap, see, server, boards, boardsHeld } = await race(1);
  await tap('nextBtn');
  await tap('playDidorovoBtn');
  // The press is kept from before the first tap, so that the same button can be pressed a second
  // time whatever the screen does meanwhile.
  const button = (await see('quitRallyBtn')).press!;
  await tap('quitRallyBtn');
  button.begin();
  button.end();
  await expect.poll(() => boards).toEqual([0]);
  expect([boardsHeld(), server.calls.filter((path) => path.endsWith('grab-and-go')).length]).toEqual([1, 1]);
});

test('a board that was taken on another device is not taken again', async () => {
  const { tap, see, server, shown, boardsHeld } = await race(1);
  await tap('nextBtn');
  await tap('playDidorovoBtn');
  // Asking the server directly leaves the open screen believing that the podium is undecided, as
  // it would be if another device had acted.
  const { completed } = (await server.ask(LevelRushRallyServer.grabAndGo, { challengeId: shown.value.current!.challengeId, podium: 0 }))!;
  await server.ask(UserBonusServer.collect, { bonusId: completed!.bonusId, source: undefined });
  await tap('quitRallyBtn');
  expect([(await see('bodyTxt')).text, boardsHeld()]).toEqual(['popups_message_Refused', 1]);
});

test('a race that cannot go on stays where it is, and the player is asked again', async () => {
  const { tap, server, shown, session } = await race(1);
  server.answer('level-rush-rally/keep-spinning', () => {
    throw new Error('The server is out.');
  });
  await tap('nextBtn');
  await tap('keepSpinningBtn');
  await tap('okBtn');
  // The run has to stay `REACHED`, because that is the status for which a visit asks about the
  // podium again. The last tap needs that question on the screen.
  expect(shown.value.current?.status).toBe('REACHED');
  void session.ask(LevelRushRally.open);
  await tap('nextBtn');
});

test('the gold podium ends the race with its board', async () => {
  const { tap, boards, boardsHeld } = await race(3);
  await tap('playBoardBtn');
  // Three podiums were reached, yet only the highest pays: one board, with index 2.
  await expect.poll(() => boards).toEqual([2]);
  expect(boardsHeld()).toBe(1);
});

test('when the time is up, the board of the last podium is still the player’s', async () => {
  const { tap, see, server, session, shown, boards } = await race(1);
  await session.ask(keepSpinning, { challengeId: shown.value.current!.challengeId, podium: 0 });
  // The second stage lasts 24 hours, so its time is up. The server notices only when it next looks
  // at the run, which the following request makes it do.
  server.skip(hours(25));
  await server.ask(LevelRushRallyServer.challenge);
  await see('failedBtn');
  // The podium and the flag are read while the screen is open, since the tap on `failedBtn` ends
  // both.
  const kept = (await see('numberPodium')).text;
  const wasActive = session.get(failedFlowActive).value;
  await tap('failedBtn');
  await expect.poll(() => [kept, boards, wasActive, session.get(failedFlowActive).value]).toEqual(['1', [0], true, false]);
});

test('who has not played in the rally has lost nothing, and races against a new clock', async () => {
  const { server, shown } = await race();
  const before = shown.value.current!.currentMilestone.endDate;
  server.skip(hours(25));
  const { current, completed } = await server.ask(LevelRushRallyServer.challenge);
  // The old clock ended 24 hours after the start, the new one ends 25 + 24 hours after it, so they
  // differ by 25. Rounding absorbs the time that the test itself takes.
  const hoursLater = Math.round((current!.currentMilestone.endDate - before) / hours(1));
  expect([completed, current?.status, hoursLater]).toEqual([undefined, 'RUNNING', 25]);
});

test('whoever stays away gets the board when the rally ends', async () => {
  const { server, boardsHeld } = await race(2);
  server.skip(hours(24 * 28));
  server.raise(LoggedIn, undefined);
  // The second login shows that the board is not handed out twice.
  server.raise(LoggedIn, undefined);
  expect(boardsHeld()).toBe(1);
});

test('nobody loses a race that began between two rallies', async () => {
  const server = new GameServer(levelRushRallyStandIn, levelUpStandIn);
  moveTo('pause');
  onTestFinished(() => moveTo());
  const told = [];
  for (const level of [13, 14]) {
    server.change((player) => void (player.level = level));
    told.push(await server.ask(LevelRushRallyServer.challenge));
  }
  // `toEqual` ignores properties that are undefined, so a run under either name would fail here,
  // while an empty answer passes.
  expect(told).toEqual([{}, {}]);
});
