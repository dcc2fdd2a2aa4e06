import { afterEach, expect, test, vi } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IRemoteAssetsHandler } from '../../../framework/views/view.ts';
import { lobbyStandIn } from '../../../lobby/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsForGem, economy } from '../../../stand-in/economy.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { gainExperience } from '../../../stand-in/player.ts';
import { deliver, ordersOn } from '../../../stand-in/sales.ts';
import type { Benefit } from '../../../store/pages/api.ts';
import { getSkuAmount, rewardDescription, skuOf } from '../../../store/rewards/api.ts';
import { UserInfoServer } from '../level-up/server.ts';
import { levelCoinsOf, levelUpStandIn, rewardFor } from '../level-up/stand-in.ts';
import { LevelBar } from './api.ts';
import { moreTimeText } from './booster.ts';
import { scrollTarget, shouldSkipScrollToSuperLevel } from './entrance.ts';
import { currentMission, readInfo } from './model.ts';
import { levelBarModule } from './module.ts';
import { LevelBarServer } from './server.ts';
import { levelBarOf, levelBarStandIn } from './stand-in.ts';
import { levelBar } from './state.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function play(level: number, given: (server: GameServer) => void = () => {}) {
  const server = new GameServer(levelBarStandIn, levelUpStandIn, lobbyStandIn);
  given(server);
  server.change((player) => (player.level = level));
  const game = await startGame([], server);
  await startModule(game.session, levelBarModule);
  return { ...game, server };
}

const level = { level: 1, type: 'BIG', rewards: [] };
test.each([
  ['nothing', undefined],
  ['no levels', { level: 1, levels: [], boosters: {} }],
  ['a level below 0', { level: -1, levels: [level], boosters: {} }],
  ['no boosters', { level: 1, levels: [level], boosters: null }],
  ['a level without a type', { level: 1, levels: [level, { ...level, type: '' }], boosters: {} }],
  ['a level without rewards', { level: 1, levels: [{ ...level, rewards: null }], boosters: {} }],
])('a bar with %s is refused with a warning', (_, raw) => {
  const warnings = vi.spyOn(console, 'warn').mockReturnValue();
  expect([readInfo(raw).isValid, warnings.mock.calls[0]?.[0]]).toEqual([
    false,
    expect.stringContaining('Failed to validate level bar data.'),
  ]);
});

test('a bar that made no sense is asked for anew by whoever opens it', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  let info: object = {};
  const { session, see, tap, settle } = await play(6, (server) => server.answer('level-bar/info', () => ({ info })));
  session.publish(LevelBar.open);
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await settle();
  info = { level: 6, levels: [{ ...level, level: 6 }], boosters: {} };
  session.publish(LevelBar.open);
  expect(await see('levelTable')).toBeDefined();
});

test('a booster doubles what levels pay, and others who ask hear of it', async () => {
  const { session, server } = await play(6);
  const coins = () => server.change((player) => rewardFor(player, 7).coins);
  const before = coins();
  server.change((player) => grant(player, [item(SkuId.LEVEL_COINS_BOOSTER, 60), item(SkuId.LEVEL_COINS_BOOSTER, 60)]));
  await session.get(levelBar).refresh();
  const { coins: booster } = await session.ask(LevelBar.boosters);
  expect([coins() / before, booster?.multiplier, Math.round((booster!.endsAt - clock.now()) / 10_000)]).toEqual([2, 2, 12]);
});

test.each([20, 60, 100])('from level %i on, levels bring gems for a small part of what is played for them', async (level) => {
  const { session } = await play(level);
  const { levels } = await session.ask(levelBar);
  const gems = sum(levels.map(({ rewards, mission }) => getSkuAmount([...rewards, ...(mission?.rewards ?? [])], SkuId.GEMS)));
  const played = sum(levels.map((one) => economy.pointsIn(one.level)));
  expect((gems * coinsForGem({ level })) / played).toBeLessThan(0.05);
});

test('levels that are paid show what they have paid, whatever runs now', async () => {
  const { server } = await play(6);
  const boost = (ms: number) => server.change((player) => (levelCoinsOf(player).doubledUntil = clock.now() + ms));
  const levelUp = async () => {
    server.change((player) => gainExperience(player, economy.pointsIn(player.level)));
    await server.ask(UserInfoServer.doLevelUp);
  };
  const shown = async () => {
    const { levels } = readInfo((await server.ask(LevelBarServer.info)).info);
    return [6, 7, 8].map((one) => levels.find(({ level }) => level === one)!.rewards[0]!.skuData.amount! / economy.levelGift(one));
  };
  boost(60_000);
  const whileItRuns = await shown();
  await levelUp();
  boost(0);
  expect([whileItRuns, await shown()]).toEqual([
    [1, 2, 4],
    [1, 2, 2],
  ]);
});

test('the booster is told with what it does, not by its minutes alone', async () => {
  const { session, readEnglish } = await play(6);
  await readEnglish();
  expect(rewardDescription(session, skuOf(SkuId.LEVEL_COINS_BOOSTER, 1800))).toBe('×2 level coins for 30 minutes');
});

test('a screen whose pictures come late opens after all', async () => {
  const { session, see } = await play(6);
  const request = vi.spyOn(session.get(IRemoteAssetsHandler), 'request').mockResolvedValueOnce(false);
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  session.publish(LevelBar.open);
  await expect.poll(() => request.mock.calls.length).toBe(1);
  await vi.advanceTimersByTimeAsync(5000);
  await see('levelTable');
});

test('only the first booster is free', async () => {
  const { server } = await play(6);
  const order = () => server.change((player) => ordersOn(player, 'LEVEL_BAR_COINS_BOOSTER')[0]!);
  const first = order();
  server.change((player) => deliver(player, first));
  expect([first.currency, order().currency]).toEqual(['FREE', 'GEMS']);
});

test('a mission counts the wins of its level, pays once, and begins anew when the spins are used up', async () => {
  const { session, server, tap } = await play(7);
  await session.ask(levelBar);
  const mission = () => currentMission(session.get(levelBar).value)!;
  server.change((player) => Object.assign(levelBarOf(player), { level: 7, coinsGained: 5, spinsLeft: 0 }));
  server.spin({ machine: 7, win: 10 });
  await expect.poll(() => [mission().coinsGained, mission().spinsLeft]).toEqual([10, 39]);
  server.spin({ machine: 7, win: mission().missionInfo.goal.targetAccumulatedWinAmount });
  server.spin({ machine: 7, win: 10 });
  await expect.poll(() => mission().status).toBe('ACHIEVED');
  expect(server.change((player) => levelBarOf(player).achieved)).toEqual([7]);
  await tap('collectBtn');
});

test.each([
  ['well in sight', 4, undefined],
  ['near the end', 7, 4],
  ['behind the start', 1, 0],
  ['far ahead', 20, 17],
])('a level %s', (_, index, target) => expect(scrollTarget(index, [2, 3, 4, 5, 6, 7])).toBe(target));

test.each([
  [false, 7, 10, false],
  [false, 8, 10, true],
  [true, 5, 10, true],
  [false, 5, undefined, true],
])('the first look ahead: shown %s, from level %d to %s', (isShown, from, superLevel, skips) =>
  expect(shouldSkipScrollToSuperLevel(isShown, from, superLevel)).toBe(skips),
);

test('the offer of more time needs a countable one', async () => {
  const { session } = await play(4);
  const benefit = { type: 'MAIN', isCountable: true, amount: 1800 } as Benefit;
  expect(moreTimeText(session, { benefits: [benefit] })).toBe('levelBar_more');
  expect(() => moreTimeText(session, { benefits: [] })).toThrow('No countable benefit of type MAIN found for payment page');
});

test('the offer of more time counts in the longest unit that fits', async () => {
  const { session, readEnglish } = await play(4);
  await readEnglish();
  const told = [1800, 3600, 86_400].map((amount) =>
    moreTimeText(session, { benefits: [{ type: 'MAIN', isCountable: true, amount } as Benefit] }),
  );
  expect(told).toEqual(['for 30 more minutes!', 'for 1 more hour!', 'for 1 more day!']);
});
