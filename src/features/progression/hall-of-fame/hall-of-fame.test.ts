import { afterEach, expect, test, vi } from 'vitest';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { LobbyPluginOutlet } from '../../../lobby/api.ts';
import { arenaRewardsModule } from '../../../lobby/arena-rewards/module.ts';
import { arenaRewardsStandIn } from '../../../lobby/arena-rewards/stand-in.ts';
import { inGameNotifications } from '../../../lobby/notifications/module.ts';
import { tabNotifications } from '../../../lobby/tabs/api.ts';
import { type BetInfo, Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { reaches, stateSwitch } from '../../../runtime/observable.ts';
import { reader } from '../../../runtime/record.ts';
import { type Call } from '../../../runtime/server.ts';
import { Conveyor } from '../../../runtime/server/conveyor.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { LoggedIn } from '../../../stand-in/events.ts';
import { count } from '../../../stand-in/goals.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import { statusOf } from '../../../stand-in/player.ts';
import { days, hours, seasonAt } from '../../../stand-in/time.ts';
import { bundlesStandIn } from '../../../store/bundles/stand-in.ts';
import { HallOfFame } from './api.ts';
import arenaScenes from './arena.scene.ts';
import { machineChallenges } from './machine-challenges.ts';
import { inColumns, type OfferedReward, organizeRewards } from './market-model.ts';
import { FEATURE, Market, type SeasonalChallenge } from './model.ts';
import { hallOfFameModule } from './module.ts';
import { shouldShowProgressTooltip } from './notices.ts';
import { ChallengesUpdated, HallOfFameServer, PromoChallengesStarted } from './server.ts';
import { challengeNews, getChallengesInfo } from './service.ts';
import { hallOfFameStandIn, medalsOf, seasonOf } from './stand-in.ts';
import tabScenes from './tab.scene.ts';
import { createTabMainContent } from './tab.ts';
import { tutorials } from './tutorials.ts';

afterEach(() => void (vi.useRealTimers(), vi.restoreAllMocks(), vi.unstubAllGlobals()));

/** With its tabs. */
const drawn = [...arenaScenes.filter(({ path }) => path.includes('sceneArena')), ...tabScenes];

const promoSlot = () => seasonAt({ days: 1 / 3 });

/** A player for whom the hall has just opened, at a time without a limited challenge. */
async function play(given: (player: Parameters<typeof seasonOf>[0]) => unknown = () => {}) {
  vi.spyOn(console, 'warn').mockReturnValue(); // there are no pictures
  const server = new GameServer(hallOfFameStandIn, arenaRewardsStandIn, bundlesStandIn);
  server.skip(promoSlot().endsAt + hours(4) - clock.now());
  server.change((player) => {
    player.level = 18;
    seasonOf(player).hasStarterKit = false;
    given(player);
  });
  const game = await startGame([arenaRewardsModule, inGameNotifications, hallOfFameModule], server, drawn);
  for (const type of Object.values(tutorials)) await skipTutorial(game.session, type, 'Local');
  const points = () => server.change((player) => amountOf(player, SkuId.POINTS_MARKET_TOKEN));
  const heard: string[] = [];
  const news = game.session.get(challengeNews);
  const note = (name: string) => (all: readonly SeasonalChallenge[]) => void heard.push(`${name} ${all.map(({ type }) => type).join(' ')}`);
  game.session.on(news.challengesCompleted, note('completed'));
  game.session.on(news.challengesStarted, note('started'));
  game.session.on(news.challengesExpired, note('expired'));
  const requests = () => server.calls.filter((path) => path === 'hall-of-fame/info').length;
  return { ...game, server, points, heard, requests, open: () => game.session.publish(HallOfFame.openArena, {}) };
}

test('a completed challenge pays its tokens once, also under a double tap, and goes on with the next milestone', async () => {
  const { server, open, see, tap, points, session, heard } = await play();
  await getChallengesInfo(session);
  server.change((player) => count(player, 'wins', 40));
  await expect.poll(() => heard).toEqual(['completed wins']);
  const mark = () => session.get(tabNotifications).get('HALL_OF_FAME').text;
  await expect.poll(mark).toBe('1');
  open();
  const button = (await see('collectBtn', 0)).press!;
  await expect.poll(mark).toBe('');
  await tap('collectBtn', 0);
  button.begin();
  button.end();
  await expect.poll(points).toBe(10);
  const next = async () => (await getChallengesInfo(session)).seasonChallenges.find(({ type }) => type === 'wins')!;
  await expect.poll(async () => (await next()).milestoneId).toBe(1);
  expect(await next()).toMatchObject({ status: 'PROGRESS', progress: 0, target: 100 });
});

test('a challenge whose card is behind, since an older answer has come late, is not collected again', async () => {
  const { server, open, see, tap, settle, session } = await play();
  server.change((player) => count(player, 'wins', 40));
  open();
  await see('collectBtn', 0);
  const send = server.send.bind(server);
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const told = await send(call);
    if (call.path === 'hall-of-fame/info') await late;
    return told;
  });
  session.get(challengeNews).challengesStarted.emit([]);
  await settle();
  const collected = () => server.calls.filter((path) => path === 'arena-rewards/collect').length;
  await tap('collectBtn', 0);
  await expect.poll(collected).toBe(1);
  await settle();
  arrive();
  await settle();
  await tap('collectBtn', 0);
  await settle();
  expect(collected()).toBe(1);
});

test('an update of another feature is ignored, and one of an unknown milestone asks the server anew, once', async () => {
  const { say, session, requests, heard } = await play();
  const { seasonChallenges } = await getChallengesInfo(session);
  const before = requests();
  const challenges = (id: number) => [{ id, status: 'COLLECT_REWARD' }];
  say(ChallengesUpdated.type, { feature: 'quest', challenges: challenges(1) });
  say(ChallengesUpdated.type, { feature: FEATURE, challenges: [{ id: 1, status: 'PROGRESS' }] });
  say(ChallengesUpdated.type, { feature: FEATURE, challenges: challenges(seasonChallenges.at(-1)!.milestoneConfigId) });
  await expect.poll(() => heard).toHaveLength(1);
  const afterKnown = requests();
  say(ChallengesUpdated.type, { feature: FEATURE, challenges: challenges(1) });
  await expect.poll(requests).toBe(afterKnown + 1);
  expect([afterKnown - before, heard]).toEqual([0, ['completed freeSpins']]);
});

test('a limited challenge is announced once, and so is its end', async () => {
  const { server, say, heard, session } = await play();
  await getChallengesInfo(session);
  heard.length = 0;
  server.skip(promoSlot().endsAt - clock.now());
  server.raise(LoggedIn, undefined);
  await expect.poll(() => heard.findLast((line) => line.startsWith('started'))).toBeDefined();
  const { payload } = server.pushes.findLast(({ type }) => type === PromoChallengesStarted.type)!;
  heard.length = 0;
  server.skip(hours(3) - 2000);
  await session.delay(0);
  expect(heard).toEqual([]);
  server.skip(1001);
  await expect.poll(() => heard).toHaveLength(1);
  say(PromoChallengesStarted.type, payload);
  server.skip(hours(1));
  await session.delay(0);
  expect(heard).toEqual([expect.stringMatching('expired')]);
});

test('a new season brings its gift once, and what was left of the last one as coins', async () => {
  const { server, open, tap, points, see } = await play((player) => grant(player, [item(SkuId.POINTS_MARKET_TOKEN, 50)]));
  server.change((player) => count(player, 'wins', 40)); // its 10 tokens wait
  const before = server.change(({ coins }) => coins);
  server.skip(days(28));
  server.raise(LoggedIn, undefined);
  expect(points()).toBe(0);
  open();
  expect(await see('scenePastSeasonBonus@.object#amountTxt')).toBeDefined();
  await tap('scenePastSeasonBonus@.object#collectBtn');
  await tap('sceneStarterKit@.object#collectBtn');
  expect([points(), server.change(({ coins }) => coins - before)]).toEqual([30, 60 * 0.2 * 25_000]);
  expect(await server.ask(HallOfFameServer.starterKit)).toEqual({ tokens: 0 });
  expect(await server.ask(HallOfFameServer.pastSeasonBonus)).toEqual({ amount: 0 });
});

test('a season that ends says so in an open arena, which closes a moment later', async () => {
  const { server, open, see, screen } = await play();
  open();
  await see('goBtn');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  server.skip(days(28));
  await vi.advanceTimersByTimeAsync(2900);
  const isOpen = () => screen.game.screen.find('marketBtn') !== undefined;
  expect([(await see('secondLine')).state, isOpen()]).toEqual(['EndedTxt', true]);
  await vi.advanceTimersByTimeAsync(200);
  vi.useRealTimers();
  await expect.poll(isOpen).toBe(false);
});

test('two quick taps in the market buy once', async () => {
  const { server, session, open, tap, see, points } = await play((player) => grant(player, [item(SkuId.POINTS_MARKET_TOKEN, 200)]));
  open();
  await tap('marketBtn');
  const button = (await see('purchaseBtn', 0)).press!;
  await tap('purchaseBtn', 0);
  button.begin();
  button.end();
  await tap('okBtn');
  expect(server.calls.filter((path) => path.endsWith('/buy'))).toHaveLength(1);
  expect(points()).toBeLessThan(200);
  expect((await getChallengesInfo(session)).market?.points).toBe(points());
});

test.each([
  { lost: 1, taps: 1, why: 'the game asks again by itself' },
  { lost: 4, taps: 2, why: 'the line is gone for a while, and the player taps again' },
])('a reward of the market is paid once and shown, although $lost answers get lost: $why', async ({ lost, taps }) => {
  const { server, open, tap, points } = await play((player) => grant(player, [item(SkuId.POINTS_MARKET_TOKEN, 200)]));
  const [send, method] = [server.send.bind(server), HallOfFameServer.buy];
  const conveyor = new Conveyor({ config: { [method.base]: 'https://bay' } });
  let left = lost;
  vi.stubGlobal('fetch', async (request: Request) => {
    const { payload } = await send({ ...method, args: await request.json() });
    return left-- > 0 ? Promise.reject(new Error('The line is gone')) : Response.json({ data: payload });
  });
  vi.spyOn(server, 'send').mockImplementation(async (call) =>
    call.path === method.path ? { payload: await conveyor.send(call as Call) } : send(call),
  );
  open();
  await tap('marketBtn');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  for (let tapped = 1; tapped <= taps; tapped++) {
    await tap('purchaseBtn', 0);
    await vi.advanceTimersByTimeAsync(8000);
    if (tapped < taps) await tap('okBtn');
  }
  await tap('sceneReward@.object#okBtn');
  expect(points()).toBe(175);
});

test('medals count from a certain bet on, and the last one stops it', async () => {
  const { server, session, leaveLobby, points } = await play();
  const bet = (baseTotalBet: number): BetInfo => ({
    totalBet: baseTotalBet,
    baseTotalBet,
    betIndex: 0,
    totalBets: [],
    maxTotalBet: 50_000,
  });
  answer(Machines, { current: () => ({ machine: 7, ...bet(1000) }) })(session);
  leaveLobby();
  const now = session.get(machineChallenges);
  await expect.poll(() => now.value?.shortInfo.minBetAmount).toBe(10_000);
  const machine = now.value!;
  const told: unknown[] = [];
  session.on(machine.eligibilityChanged, (isEligible) => told.push(isEligible));
  session.on(machine.updated, ({ type, pointsAmount }) => told.push(type, pointsAmount));
  for (const amount of [5000, 10_000, 20_000]) session.publish(Machines.betChanged, bet(amount));
  const spin = (times: number, amount = 10_000) => {
    for (let i = 0; i < times; i++) server.spin({ bet: amount, win: 10 * amount });
  };
  spin(400, 5000);
  expect(points()).toBe(0);
  spin(460);
  await expect.poll(() => told).toEqual([true, 'BRONZE', 10, 'SILVER', 25, 'GOLD', 60]);
  session.publish(Machines.betChanged, bet(1000));
  expect([points(), told.length]).toEqual([95, 7]);
});

test('a new level may ask for a higher bet', async () => {
  const { server, session, leaveLobby } = await play();
  const bet: BetInfo = { totalBet: 10_000, baseTotalBet: 10_000, betIndex: 0, totalBets: [], maxTotalBet: 50_000 };
  answer(Machines, { current: () => ({ machine: 7, ...bet }) })(session);
  leaveLobby();
  const machine = (await reaches(session, session.get(machineChallenges), (now) => now !== undefined))!;
  const told: unknown[] = [machine.isEligible];
  session.on(machine.eligibilityChanged, (isEligible) => told.push(isEligible));
  session.get(wallet).hear(server.change((player) => ((player.level = 60), statusOf(player))));
  await expect.poll(() => told).toEqual([true, false]);
});

test('medals that are won before those of the machine are known are told once they are', async () => {
  const { server, session, leaveLobby } = await play();
  const bet: BetInfo = { totalBet: 10_000, baseTotalBet: 10_000, betIndex: 0, totalBets: [], maxTotalBet: 50_000 };
  answer(Machines, { current: () => ({ machine: 7, ...bet }) })(session);
  for (let i = 0; i < 460; i++) server.spin({ bet: 10_000, win: 100_000 });
  const told: string[] = [];
  stateSwitch(session, session.get(machineChallenges), (me, machine) => {
    if (machine) me.on(machine.updated, ({ type }) => told.push(type));
  });
  leaveLobby();
  await expect.poll(() => told).toEqual(['BRONZE', 'SILVER', 'GOLD']);
});

test('a record that free spins break again and again is told after them, as it then stands', async () => {
  const { server, session, screen, see } = await play();
  offer(session, LobbyPluginOutlet, screen);
  server.spin({ win: 500 });
  session.publish(Machines.spinStarted, { machine: 7, bet: 1000 });
  server.spin();
  for (const win of [3000, 0, 2000]) server.spin({ win, kind: 'freeSpin' });
  session.publish(Machines.spinEnded, { machine: 7 });
  session.publish(Machines.activities, {
    areFreespinsActive: false,
    areRespinsActive: false,
    areAnyBonusesActive: false,
    areAnyMinigamesActive: false,
    areAnyModulesMinigameActive: false,
    areAnyPopupsLeft: false,
    isReelsStopped: true,
  });
  expect((await see('amountTxt')).text).toBe('5,000');
});

test('the card of the tab tells how far the next medal is now, whatever messages have said', async () => {
  const { server, session, leaveLobby, screen, see } = await play();
  answer(Machines, {
    current: () => ({ machine: 7, totalBet: 10_000, baseTotalBet: 10_000, betIndex: 0, totalBets: [], maxTotalBet: 50_000 }),
  })(session);
  leaveLobby();
  await expect.poll(() => session.get(machineChallenges).value).toBeDefined();
  server.change((player) => (medalsOf(player)[7] = { earned: 1, progress: 25, earnedTs: [1] }));
  await createTabMainContent(session, screen);
  await expect.poll(async () => (await see('sceneTabMedal.object#tabItemProgressTxt')).text).toBe('50%');
});

const thresholds = { promoProgressTooltipThreshold: 0.25, tabTooltipProgressThreshold: 0.5 };
test.each([
  { target: 10, tells: [5] },
  { target: 7, tells: [4] },
  { target: 100, promo: true, tells: [25, 50, 75] },
  { target: 200, promo: true, step: 0.1, tells: [20, 40, 60, 80, 100, 120, 140, 160, 180, 200] },
])('progress is told at $tells of $target', ({ target, promo = false, step = 0.25, tells }) => {
  const settings = { ...thresholds, promoProgressTooltipThreshold: step };
  const all = range(target + 1);
  expect(all.filter((progress) => shouldShowProgressTooltip({ promo, progress, target }, settings))).toEqual(tells);
});

test('what ends first stands first in the market, also when it runs on to the right', () => {
  const bundle = [{ skuId: '1', skuData: { amount: 1 } }];
  const reward = (id: number, position: number, expireDateUtc?: number, items = bundle) =>
    ({ id, position, expireDateUtc, bundle: items }) as unknown as OfferedReward;
  const ids = (rewards: readonly (OfferedReward | undefined)[]) => rewards.map((one) => one?.id);
  const few = organizeRewards([reward(1, 4, 1000), reward(2, 1), reward(3, 3, 900), reward(4, 2), reward(5, 0, 1, [])]);
  const many = organizeRewards(Array.from({ length: 9 }, (_, i) => reward(i, i)));
  expect([ids(few), ids(many), ids(inColumns(many))]).toEqual([
    [3, 1, 2, 4],
    [0, 2, 4, 6, 8, 1, 3, 5, 7],
    [0, 1, 2, 3, 4, 5, 6, 7, 8, undefined],
  ]);
});

test('a reward of the market without an end stays for sale, however the server writes that', () => {
  const rewards = [undefined, 0, '0001-01-01T00:00:00', 60_000].map((expireDateUtc) => ({ bundleId: 1, expireDateUtc }));
  const ends = reader(Market)({ rewards }).rewards.map(({ expireDateUtc }) => expireDateUtc !== undefined);
  expect(ends).toEqual([false, false, false, true]);
});
