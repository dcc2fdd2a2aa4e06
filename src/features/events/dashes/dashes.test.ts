/*
 * Plays the missions of the day, their gifts, the booster popup and the streak against a
 * `GameServer`, mostly through a real session and its scenes. The first tests feed raw answers to
 * the readers and to the mission model; the later ones log in, change the player's state on the
 * server, let time skip and tap through the popups. The session hears of a change on the server
 * only after a delay or a refresh, so those tests wait for the shown missions to reach a state
 * before they go on. The server's clock moves by `skip`, and a fresh server per test keeps their
 * days apart.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ViewContext } from '../../../framework/screen/place.ts';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { arenaRewardsModule } from '../../../lobby/arena-rewards/module.ts';
import { ArenaRewardsServer } from '../../../lobby/arena-rewards/server.ts';
import { arenaRewardsStandIn, collectArenaReward, holdArenaReward } from '../../../lobby/arena-rewards/stand-in.ts';
import { Machines } from '../../../machine/api.ts';
import { DynamicAssetsServer } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { reaches } from '../../../runtime/observable.ts';
import { reader } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import { ordersOn } from '../../../stand-in/sales.ts';
import { read } from '../../../stand-in/testkit.ts';
import { dayEndsIn, days, minutes } from '../../../stand-in/time.ts';
import { moveTo } from '../../../stand-in/worlds.ts';
import { BundlesServer } from '../../../store/bundles/api.ts';
import { bundlesStandIn } from '../../../store/bundles/stand-in.ts';
import { dashPointsStandIn } from '../../../store/dash-points/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { getCoinsAmount } from '../../../store/rewards/sku.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { achievementsStandIn } from '../../albums/achievements/stand-in.ts';
import { timeChallengesStandIn } from '../time-challenges/stand-in.ts';
import { Treat } from '../treat/api.ts';
import { Dashes, machineActivitySync, RegularChallenges } from './api.ts';
import arenaScenes from './arena.scene.ts';
import { openArena } from './arena.ts';
import barScenes from './bar/bar.scene.ts';
import cardScenes from './cards.scene.ts';
import { challenges } from './challenges/challenges.ts';
import { leadingMission, progressOf, renewMissions, shownMissions } from './challenges/missions.ts';
import { challengesFrom } from './challenges/model.ts';
import { dailyMission, missionCounter } from './in-machine/widgets.ts';
import marketScenes from './market/market.scene.ts';
import { DashMarketServer } from './market/server.ts';
import { dashMarketStandIn } from './market/stand-in.ts';
import { dashesModule } from './module.ts';
import { type Momentum, MomentumServer } from './momentum/server.ts';
import { momentumStandIn } from './momentum/stand-in.ts';
import { resetIfNeeded } from './momentum/streak.ts';
import { dashes } from './pass/stand-in.ts';
import rewardsScenes from './rewards.scene.ts';
import { DashesServer, type RegularChallengesRecord } from './server.ts';
import { dashesOf, dashesStandIn } from './stand-in.ts';
import { superDashStandIn } from './super/stand-in.ts';
import { tutorialType } from './tutorial.ts';

/**
 * The report of a machine on which nothing goes on. Tests spread single flags over it, so that
 * whatever makes a caller wait is the one flag they set.
 */
const calm = {
  areFreespinsActive: false,
  areRespinsActive: false,
  areAnyBonusesActive: false,
  areAnyMinigamesActive: false,
  areAnyModulesMinigameActive: false,
  areAnyPopupsLeft: false,
  isReelsStopped: true,
};

// Three reports follow the spin. A bonus and a waiting popup hold the caller back, while free
// spins alone let it go, which is why 'on' stands before the last name in the log.
test('what waits for the machine waits for its bonus, and for its popups', async () => {
  const { session } = await startGame([], new GameServer());
  const settled = machineActivitySync(session);
  const log: string[] = [];
  // The spin is told before the wait begins, and no report of its activities has come yet. The
  // wait must therefore hold from the spin itself until the reports of the loop arrive.
  session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
  const waiting = settled(session).then(() => log.push('on'));
  for (const now of [{ areAnyBonusesActive: true }, { areAnyPopupsLeft: true }, { areFreespinsActive: true }]) {
    session.publish(Machines.activities, { ...calm, ...now });
    // Gives the waiting promise its turn before the flag is logged. Without it 'on' could not land
    // ahead of the report that released it, and the expected order would say nothing.
    await session.delay(0);
    log.push(Object.keys(now)[0]!);
  }
  await waiting;
  expect(log).toEqual(['areAnyBonusesActive', 'areAnyPopupsLeft', 'on', 'areFreespinsActive']);
});

// Here no spin is told at all. The bonus is reported before anybody waits, so the sync has to
// remember the last report and not just listen for the next one.
test('a bonus to which the player comes back is waited for like one of a spin', async () => {
  const { session } = await startGame([], new GameServer());
  const settled = machineActivitySync(session);
  session.publish(Machines.activities, { ...calm, areAnyBonusesActive: true });
  const log: string[] = [];
  const waiting = settled(session).then(() => log.push('on'));
  await session.delay(0);
  log.push('bonus');
  session.publish(Machines.activities, calm);
  await waiting;
  expect(log).toEqual(['bonus', 'on']);
});

/**
 * A mission in the server's own form, without a `rewardId`. The tests of the readers and of the
 * model vary it by spreading changes over it.
 */
const challenge = { id: 1, index: 0, type: 'REGULAR', status: 'RUNNING', achievementId: 'a1' };
test('missions and market stand unwrapped in the answers of their service, and a market without shelves is none', async () => {
  const today = await read(DashesServer.regularChallenges, {}, { ttl: 5000, challenges: [challenge] });
  const market = await read(DashMarketServer.market, {}, { isOpen: true, shelves: [{ id: 1 }] });
  const none = await read(DashMarketServer.market, {}, {});
  expect([today?.challenges.length, market?.isOpen, none]).toEqual([1, true, undefined]);
});

// The season is shared by the tests of this module, so it is moved back when the test finishes,
// also if the expectation fails.
test('between two seasons there are no missions', async () => {
  moveTo('pause');
  onTestFinished(() => moveTo());
  expect(await newServer().ask(DashesServer.regularChallenges)).toBeUndefined();
});

// The last column is a part of the expected error, and an empty one means that the day is
// accepted. A locked mission may lack its measure while a running one may not, and one missing
// entry refuses the whole day, even next to a good one.
test.each([
  ['a mission that nobody measures', { challenges: [{ ...challenge, achievementId: '' }] }, 'should be a mission that is measured'],
  ['a locked one without a measure', { challenges: [{ ...challenge, status: 'LOCKED', achievementId: '' }] }, ''],
  ['no missions', { challenges: [] }, 'should be a day with missions'],
  ['a mission that is not there', { challenges: [null, challenge] }, 'should be there'],
  ['an end that has passed', { ttl: 999 }, 'should be missions that last for a while'],
  ['no end', { ttl: undefined }, 'should be there'],
])('a day with %s', (_, change, refusal) => {
  // The change is spread last, so that `ttl: undefined` really takes the 5000 away. It is a
  // function because `toThrow` has to make the call itself to catch the error.
  const reading = () => reader(DashesServer.regularChallenges.answer)({ ttl: 5000, challenges: [challenge], ...change });
  if (refusal) expect(reading).toThrow(refusal);
  else expect(reading().ttl).toBe(5000);
});

/**
 * Five missions, given backwards so that the sorting by index matters. Those below `finished` are
 * done and have no gift left, the others are locked.
 */
const setWith = (finished: number) =>
  challengesFrom({
    ttl: 5000,
    challenges: [4, 3, 2, 1, 0].map((index) => ({
      ...challenge,
      id: index,
      index,
      status: index < finished ? 'FINISHED' : 'LOCKED',
      rewardId: '',
    })),
  } as unknown as RegularChallengesRecord).regular;
// With three done, places 0 to 2 are behind the player and the locked mission 3 is the current
// one. With five done no candidate is left, hence undefined. With four done, 5 - 4 leaves 1.
test('the mission after the finished ones is the current one', () =>
  expect([setWith(3).currentChallenge?.index, setWith(5).currentChallenge, setWith(5).allCompleted, setWith(4).uncompletedCount]).toEqual([
    3,
    undefined,
    true,
    1,
  ]));

// 'COLLECTED' is a word that the reader doesn't know and turns into 'LOCKED'. In the first row the
// newest mission that has begun is at place 1, so the locked one at place 0 counts as finished and
// the counter says 2/3. In the second row a power mission has begun, which puts both regular ones
// behind the player. In the third nothing stands before the first mission, so nothing changes.
test.each([
  ['the second of three', ['COLLECTED', 'RUNNING', 'LOCKED'], [], 'REGULAR 1', '2/3'],
  ['the first power mission', ['COLLECTED', 'COLLECTED'], ['READY_TO_START', 'LOCKED'], 'POWER 0', '1/2'],
  ['the first of all', ['READY_TO_START', 'LOCKED'], ['LOCKED'], 'REGULAR 0', '1/2'],
])('where the server has another word for missions that are done, the player works on %s', (_, regular, power, current, counter) => {
  const missions = { REGULAR: regular, POWER: power };
  const told = Object.entries(missions).flatMap(([type, all]) => all.map((status, index) => ({ ...challenge, type, index, status })));
  // The answer has to pass the reader first, since the model itself knows 'LOCKED' but not the
  // server's other words.
  const now = challengesFrom(reader(DashesServer.regularChallenges.answer)({ ttl: 5000, challenges: told }));
  // Regular missions come before the power ones, so a power mission is the current one only when
  // no regular one is open or has a gift waiting.
  const { type, index } = (now.regular.currentChallenge ?? now.power.currentChallenge)!;
  expect([`${type} ${index}`, missionCounter(now)]).toEqual([current, counter]);
});

/**
 * Half done, 6 of 12, after 45 spins. The rows below change the limit or the target and leave
 * these numbers alone.
 */
const achievement = {
  id: 'a1',
  uniqueId: '',
  type: 'wins',
  description: '',
  progress: 6,
  eventsCount: 45,
  target: 12,
  conditions: {},
  timestamp: 0,
};
// A limit of 60 leaves 60 - 45 = 15 spins. A limit of 40 would give -5, which is held at 0. A
// target of 0 counts as 100 percent instead of being divided by.
test.each([
  ['without a limit', {}, 50, undefined],
  ['with spins left', { conditions: { spinsLimit: 60 } }, 50, { left: 15, limit: 60 }],
  ['out of spins', { conditions: { spinsLimit: 40 } }, 50, { left: 0, limit: 40 }],
  ['that asks for nothing', { target: 0 }, 100, undefined],
])('a mission %s', (_, change, percentage, spins) => {
  const now = progressOf({ ...achievement, ...change });
  expect([now.percentage, now.spins]).toEqual([percentage, spins]);
});

/**
 * Makes a server with a player on a fresh day. It is apart from the login so that a test can break
 * answers or change the player before the session reads anything.
 */
const newServer = () => {
  const server = new GameServer(
    dashesStandIn,
    momentumStandIn,
    superDashStandIn,
    dashMarketStandIn,
    timeChallengesStandIn,
    achievementsStandIn,
    dashPointsStandIn,
    bundlesStandIn,
    arenaRewardsStandIn,
    paymentPageStandIn,
  );
  server.skip(dayEndsIn()); // a new day, so that its missions last
  server.change((player) => {
    player.level = 30;
    switchFor(player, { xTreat: true });
  });
  return server;
};
/**
 * Logs in without touching the tutorial, which the tests of a first visit and of a failing login
 * rely on.
 */
const logIn = (server: GameServer) =>
  startGame([arenaRewardsModule, dashesModule], server, [...arenaScenes, ...cardScenes, ...rewardsScenes, ...barScenes, ...marketScenes]);
/**
 * Returns only once the first regular mission is measured, so that it has begun and spins count
 * towards it. `missions` reads the shown value anew at each call, not the one from the start.
 */
const play = async () => {
  const server = newServer();
  const game = await logIn(server);
  await skipTutorial(game.session, tutorialType, 'Local');
  await reaches(game.session, game.session.get(shownMissions), (now) => now.REGULAR?.progress !== undefined);
  return { ...game, server, missions: () => game.session.get(shownMissions).value };
};

// The first mission starts without a tap, and twenty spins finish it. The two calls of 'start' at
// the end prove that the second one began by itself as well, and that neither was started twice.
test('a mission begins by itself, its gift is paid once, and the next one begins', async () => {
  const { session, server, tap, see, missions } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  const isDone = (now: ReturnType<typeof missions>) => now.REGULAR?.challenge.status === 'FINISHED';
  await reaches(session, session.get(shownMissions), isDone);
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  // Started and not awaited, because `openArena` ends when the arena is closed, and the test still
  // has to tap in it.
  session.start((me) => openArena(me));
  await tap('sceneRegularChallengeWide.object#collectRewardBtn');
  const paid = coins() - before;
  await see('continueBtn'); // it presses itself
  // The new mission has its progress only after it has been started, so waiting for both makes
  // sure that the second call of 'start' is in the list.
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.index === 1 && now.REGULAR.progress !== undefined);
  // Asks the server for the same gift again, past the session. It must refuse, and the coins that
  // are compared afterwards must not have grown a second time.
  const elsewhere = server.change((player) => collectArenaReward(player, 1));
  expect([
    paid > 0,
    elsewhere,
    coins() - before === paid,
    leadingMission(missions())?.type,
    server.calls.filter((path) => path.endsWith('start')),
  ]).toEqual([true, false, true, 'REGULAR', ['regular-challenges/start', 'regular-challenges/start']]);
});

test.skipIf(isStranger('silent'))('gifts that are collected on another device leave the open arena at once', async () => {
  const { session, server, see, tappable } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(challenges), (now) => now?.regular.challenges[0]!.status === 'FINISHED');
  session.start((me) => openArena(me));
  // One button belongs to the gift of the mission, the other to the treat of the streak. Both must
  // be on the screen first, or their absence at the end would prove nothing.
  for (const gift of ['collectRewardBtn', 'collectBtn']) await see(gift);
  // Both gifts are collected by asking the server directly, so the session gets no answer of its
  // own and has to learn of it in another way.
  await server.ask(ArenaRewardsServer.collect, { rewardIds: ['1'] });
  await server.ask(MomentumServer.collect);
  await expect.poll(() => tappable().filter((name) => name.includes('#collect'))).toEqual([]);
});

// The answers are broken before the login, since the session reads the missions there.
test('missions that could not be read at login are there as soon as the server tells them, also where none can begin', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer();
  const { path, base } = DashesServer.regularChallenges;
  for (const { path } of [DashesServer.regularChallenges, DashesServer.start]) server.answer(path, () => Promise.reject(new Error('down')));
  const { session, settle } = await logIn(server);
  await settle();
  // Only the reading is repaired and the start still fails. That is why the mission is shown as
  // 'READY_TO_START' and not as running.
  server.answer(path, () => server.change((player) => dashesStandIn[`GET ${base}/${path}`]!(player, {})));
  await session.get(challenges).refresh();
  await expect.poll(() => session.get(shownMissions).value.REGULAR?.challenge.status).toBe('READY_TO_START');
});

// An answer without missions is refused by the reader, so the shown ones disappear for a while.
// The arena must outlast that.
test('a server that has no missions for a moment is asked again, and the open arena stays', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, server, tap, see } = await play();
  // The visit is kept and awaited at the very end. If the arena closed itself meanwhile, the tap
  // on its close button would find nothing.
  const visit = openArena(session);
  await see('containerDashesWide');
  const { path, base } = DashesServer.regularChallenges;
  const today = () => server.change((player) => dashesStandIn[`GET ${base}/${path}`]!(player, {}));
  server.answer(path, () => ({ ttl: 500, challenges: [] }));
  await session.get(challenges).refresh();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR === undefined);
  server.answer(path, today);
  // From here on nobody calls `refresh`: the time that passes must be enough to make the session
  // ask again by itself.
  server.skip(60_000);
  await expect.poll(() => session.get(shownMissions).value.REGULAR).toBeDefined();
  await tap('sceneDashesArena@.object#closeBtn');
  await visit;
});

test("the arena opens without a season's pictures if they don't come", async () => {
  const { session, server, see } = await play();
  const { path, base } = DashesServer.regularChallenges;
  // Taken before the path gets its new answer, which then builds on this copy and adds the keys of
  // pictures to its missions.
  const today = server.change((player) => dashesStandIn[`GET ${base}/${path}`]!(player, {})) as RegularChallengesRecord;
  server.answer(path, () => ({ ...today, challenges: today.challenges.map((one) => ({ ...one, assetKeys: ['season'] })) }));
  // A promise that never settles is harder than an error: whoever awaited the pictures without an
  // end would leave the arena closed for good.
  server.answer(DynamicAssetsServer.read.path, () => new Promise(() => {}));
  await session.get(challenges).refresh();
  session.start((me) => openArena(me));
  expect(await see('containerDashesWide')).toBeDefined();
});

test('the first power mission follows the last regular one without a gap', async () => {
  const { session, server, missions } = await play();
  server.change((player) => {
    // The day is set directly on the server: regular missions done, the first power mission ready.
    // The session knows nothing of it until the refresh.
    for (const mission of dashesOf(player).missions) mission.status = mission.isPower ? 'LOCKED' : 'FINISHED';
    dashesOf(player).missions.find(({ isPower }) => isPower)!.status = 'READY_TO_START';
  });
  // A set keeps the order in which its entries came, so a moment without a daily mission would
  // show up as an undefined between 'REGULAR' and 'POWER'. The undefined at the front of the
  // expectation is the regular mission that is gone, not such a gap.
  const seen = new Set<string | undefined>();
  session.get(shownMissions).watch(session, (now) => void seen.add(dailyMission(now)?.type));
  await session.get(challenges).refresh();
  await reaches(session, session.get(shownMissions), (now) => now.POWER?.progress !== undefined);
  expect([missions().REGULAR, ...seen]).toEqual([undefined, 'REGULAR', 'POWER']);
});

test('a finished mission is paid and celebrated also while nobody knows what is in its bundle', async () => {
  const { session, server, tap } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FINISHED');
  // Without the contents of the bundle `collectDash` falls back to an empty list. The payment goes
  // its own way, so the popup still comes.
  server.answer(BundlesServer.decorated.path, () => Promise.reject(new Error('down')));
  const { rewardId } = session.get(shownMissions).value.REGULAR!.challenge;
  // Not awaited yet, because the answer comes after the popup is closed, and the tap below does
  // that.
  const collected = session.ask(Dashes.collect, { rewardId, bundleId: 'dash_1' });
  await tap('continueBtn');
  expect([await collected, server.change((player) => dashesOf(player).missions[0]!.rewardId)]).toEqual([true, 0]);
});

test('a payment whose answer gets lost is told, and then its gift comes', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const { session, server, tap, see } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FINISHED');
  // Fails the first call alone. After the error has been confirmed, the popup with the gift must
  // come without another tap on the gift itself.
  server.failOnce(ArenaRewardsServer.collect.path);
  const before = server.change((player) => player.coins);
  session.start((me) => openArena(me));
  await tap('sceneRegularChallengeWide.object#collectRewardBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await see('continueBtn'); // it presses itself
  expect(server.change((player) => player.coins)).toBeGreaterThan(before);
});

test('spins that the player has bought for a mission are there at once', async () => {
  const { session, server, missions } = await play();
  // With a limit of one, a single spin uses up the mission before its target is reached, so it
  // fails.
  server.change((player) => (dashesOf(player).missions[0]!.spinsLimit = 1));
  server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FAILED');
  server.change((player) => void grant(player, [item(SkuId.DASHES_EXTRA_SPINS, 25)]));
  await renewMissions(session);
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'RUNNING');
  // One spin is used, and 25 are added to the limit of 1: 26 in all, 25 of them left.
  expect(missions().REGULAR?.progress?.spins).toEqual({ left: 25, limit: 26 });
});

// The gift is earned at level 19 and collected at level 20. It must pay three usual bets of level
// 20, so its worth is settled when it is collected and not when it is earned.
test('a gift that waits grows with the player, as the screen shows it', async () => {
  const { server } = await play();
  server.change((player) => (player.level = 19));
  for (let spin = 0; spin < 15; spin++) server.spin();
  const paid = server.change((player) => {
    player.level = 20;
    const before = player.coins;
    collectArenaReward(player, dashesOf(player).missions[0]!.rewardId);
    return player.coins - before;
  });
  expect(paid).toBe(3 * usualBet({ level: 20 }));
});

test('a gift that is collected in the first second of the next day brings its points, too, once', () => {
  const server = newServer();
  // `dashesOf` is called first for what it does to the player's state, and its result is dropped.
  // Only then are the points read. Reading them twice at the end shows that the ten points are not
  // added again.
  const points = () => server.change((player) => (dashesOf(player), dashes.mine(player).points));
  const rewardId = server.change((player) => (dashesOf(player).missions[0]!.rewardId = holdArenaReward(player, [])));
  // Nothing looks at the missions between the change of the day and the payment, so the gift still
  // belongs to a mission of the day before.
  server.skip(dayEndsIn());
  server.change((player) => collectArenaReward(player, rewardId));
  expect([points(), points()]).toEqual([10, 10]);
});

// With 20 minutes left the spins are for sale, and with 5 left they no longer are. The limit lies
// somewhere between the two.
test('nobody is offered spins that the end of the day would take away', async () => {
  const { session, server } = await play();
  const isForSale = () => server.change((player) => ordersOn(player, 'EXTEND_CHALLENGE').length > 0);
  server.change((player) => (dashesOf(player).missions[0]!.status = 'FAILED'));
  server.skip(dayEndsIn() - minutes(20));
  const before = isForSale();
  server.skip(minutes(15));
  // Spied on the prototype, so that a popup counts whichever view opens it. The request has to be
  // answered with false without showing one.
  const shown = vi.spyOn(ViewContext.prototype, 'showModal');
  const isExtended = await session.ask(RegularChallenges.extendSpins, { progress: 60 });
  expect([before, isForSale(), isExtended, shown.mock.calls.length]).toEqual([true, false, false, 0]);
});

// The gift is left uncollected on purpose. After the change of the day it must lie among the held
// bonuses with its coins, exactly once.
test('a day that ends over the open arena closes it, leaves what was earned in the inbox, and leads to the new missions', async () => {
  const { session, server, tap, see } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(challenges), (now) => now?.regular.challenges[0]!.status === 'FINISHED');
  session.start((me) => openArena(me));
  await see('collectRewardBtn');
  const before = server.change((player) => dashesOf(player).day);
  server.skip(days(1));
  await session.get(challenges).refresh();
  // The popup stands between the old arena and the new one, so the arena that is seen next is the
  // one of the new day.
  await tap('sceneGenericPopup@.object#leftBtn');
  await see('containerDashesWide');
  const [after, held] = server.change((player) => [dashesOf(player).day, heldBonuses(player, 'PROMOTION')] as const);
  expect([after - before, held.map(({ items }) => getCoinsAmount(items) > 0)]).toEqual([1, [true]]);
});

/**
 * A booster at the given stage, out of three whose bundles are 701 to 703. Without a second
 * argument the stage has no end ahead.
 */
const booster = (stageLevel: number, stageExpiration = 0) => ({
  stageLevel,
  stageMultiplier: stageLevel,
  stageExpiration,
  boosterExpiration: stageExpiration,
  assetId: '',
  stages: [1, 2, 3].map((level) => ({ level, bundleId: 700 + level })),
  multipliers: [1, 2, 3],
});
// The middle column is in milliseconds from now. An end that has passed must hide the timer and
// not count below zero.
test.each([
  ['past', -1000, false],
  ['still to come', 60_000, true],
])('a booster whose stage end is %s', async (_, left, hasTimer) => {
  const { session, server, tap, see } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FINISHED');
  const boosters = { previous: booster(1), current: booster(2, clock.now() + left) };
  // `superDash` makes `collectDash` take the flow of the booster instead of the plain one, and the
  // step from stage 1 to stage 2 is what that flow tells.
  session.start((me) => me.ask(Dashes.collect, { rewardId: '1', bundleId: 'dash_1', superDash: () => ({ nextDash: 'Run on', boosters }) }));
  await tap('continueBtn');
  const [next, timer] = [await see('sceneRewards@.object#nextDashTxt'), await see('sceneRewards@.object#timerChip')];
  await expect.poll(() => [next.text, timer.visible]).toEqual(['Run on', hasTimer]);
});

// The levels are 10, 20 and 30 here, so a stage finds its place by its position in the list and
// not by its number. From level 10 the second and third stages are ahead, and their places get an
// icon while the first stays empty.
test('what the stages ahead bring stands in their places, however the server numbers them', async () => {
  const { session, server, see } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FINISHED');
  const stagesWith = (...ids: number[]) => ids.map((bundleId, i) => ({ level: 10 * (i + 1), bundleId }));
  const boosters = {
    previous: { ...booster(10), stages: stagesWith(701, 702, 703) },
    current: { ...booster(20), stages: stagesWith(701, 799, 703) },
  };
  session.start((me) => me.ask(Dashes.collect, { rewardId: '1', bundleId: 'dash_1', superDash: () => ({ nextDash: 'Run on', boosters }) }));
  const places = await Promise.all([1, 2, 3].map((place) => see(`sceneRewards@.object#stageSku${place}`)));
  const bundles = ['702', '703'].map((id) => ({ id, allSkuUnits: [skuOf(SkuId.GEMS, 5)] }));
  let isAhead = true;
  // The first request gets the bundles of the stages ahead, 702 and 703. A later one gets no
  // answer, which keeps the popup in the state that is to be checked.
  server.answer(BundlesServer.decorated.path, () => {
    if (!isAhead) return new Promise(() => {}); // the popup waits for the new stage, and stays
    isAhead = false;
    return { bundles };
  });
  await expect.poll(() => places.map((place) => place.find('skuIcon') !== undefined)).toEqual([false, true, true]);
});

test('who goes on before the booster has told all leaves at once', async () => {
  const { session, server, tap, see } = await play();
  for (let spin = 0; spin < 20; spin++) server.spin();
  await reaches(session, session.get(shownMissions), (now) => now.REGULAR?.challenge.status === 'FINISHED');
  const boosters = { previous: booster(1), current: booster(2) };
  const collected = session.ask(Dashes.collect, { rewardId: '1', bundleId: 'dash_1', superDash: () => ({ nextDash: 'Run on', boosters }) });
  await see('continueBtn');
  // From now on no contents of a bundle arrive, so the booster cannot finish telling its stages.
  // The second tap must end the popup all the same, and the gift counts as collected.
  server.answer(BundlesServer.decorated.path, () => new Promise(() => {}));
  await tap('continueBtn');
  await expect.poll(async () => (await see('sceneRewards@.object#nextDashTxt')).text).toBe('Run on');
  await tap('continueBtn');
  expect(await collected).toBe(true);
});

const period = { index: 1, prize: { bundle: '' } };
/**
 * A streak that is lost but could begin anew, since there are days after the reset. The rows below
 * take away one condition at a time.
 */
const lost: Momentum = {
  streak: 3,
  canCollect: true,
  expiration: Infinity,
  treatPeriods: [period],
  resetProgressionState: { postResetPeriods: [period] },
};
// The last column counts how often the state is read again. That happens only if there are days
// after the reset and the player agrees to it.
test.each([
  ['that goes on', { ...lost, resetProgressionState: undefined }, true, 0],
  ['that is lost, without days after it', { ...lost, resetProgressionState: { postResetPeriods: [] } }, true, 0],
  ['that the player keeps', lost, false, 0],
  ['that begins anew', lost, true, 1],
])('a streak %s', async (_, state, isReset, reloads) => {
  const server = new GameServer(momentumStandIn);
  const { session } = await startGame([], server);
  // Answers in place of the popup that would ask the player. No modules are started, so a reading
  // of the state can only come from `resetIfNeeded`.
  answer(Treat, { resetProgression: () => isReset })(session);
  await resetIfNeeded(session, state);
  expect(server.calls.filter((path) => path === MomentumServer.state.path)).toHaveLength(reloads);
});

test('two quick taps ask for one treat', async () => {
  const { session, server, see, settle } = await play();
  session.start((me) => openArena(me));
  const { press } = await see('sceneDashStreak.object#collectBtn');
  // Waits until somebody listens to the button, since taps before that would be lost and the count
  // would stay at 0.
  await expect.poll(() => press?.tapped.used).toBe(true);
  // No await stands between the two taps, so the second comes before the server can have answered
  // the first.
  for (let taps = 0; taps < 2; taps++) {
    press!.begin();
    press!.end();
  }
  const asked = () => server.calls.filter((path) => path === MomentumServer.collect.path).length;
  await expect.poll(asked).toBe(1);
  // The poll stops at the first request. Settling gives a second one the time to arrive before the
  // count is checked again.
  await settle();
  expect(asked()).toBe(1);
});

// On a first visit the tutorial is still open, and it wins over the page that was asked for. Once
// it is skipped, 'REWARDS' leads to the prizes.
test.each([
  ['for the first time, at the missions, which explain it', true],
  ['later, at the prizes', false],
])('whoever wants to see the prizes finds the arena %s', async (_, isFirst) => {
  const { session, see } = await logIn(newServer());
  if (!isFirst) await skipTutorial(session, tutorialType, 'Local');
  session.start((me) => openArena(me, 'REWARDS'));
  const pages = await Promise.all(['missionsPage', 'rewardsPage'].map((id) => see(`sceneDashesArena@.object#${id}`)));
  await expect.poll(() => pages.map(({ visible }) => visible)).toEqual([isFirst, !isFirst]);
});

test('a treat is paid once a day', async () => {
  const server = new GameServer(momentumStandIn);
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  server.change((player) => (player.level = 30));
  // Day 0 skips no time, day 1 goes on by one. Two requests on each of the two days bring two
  // gems, not four, and the streak stands at 2.
  for (const day of [0, 1]) {
    server.skip(days(day));
    await server.ask(MomentumServer.collect);
    await server.ask(MomentumServer.collect);
  }
  expect([(await server.ask(MomentumServer.state))?.streak, gems()]).toEqual([2, 2]);
});
