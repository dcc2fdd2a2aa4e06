import { afterEach, expect, test, vi } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import tutorialScenes from '../../../framework/tutorial/tutorial.scene.ts';
import { lobbyStandIn } from '../../../lobby/stand-in.ts';
import { followPromotions, promotions } from '../../../lobby/top-bar/promotions.ts';
import { promotionStandIn } from '../../../lobby/top-bar/stand-in.ts';
import { buyFreeSpinsRoute } from '../../../machine/answer.ts';
import { MachineServer } from '../../../machine/testkit.ts';
import { readRulebook } from '../../../machines/rulebooks.ts';
import { answer } from '../../../runtime/bus.ts';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { economy } from '../../../stand-in/economy.ts';
import { getMachineDataFromSubSku } from '../../../store/rewards/sku.ts';
import { UserBonusServer } from '../../../store/user-bonuses/server.ts';
import { userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { Clans } from '../../clans/clans/api.ts';
import scenes from './map.scene.ts';
import { openMap } from './map.ts';
import { LevelMapReward, LevelMapState, LevelMapUserProgress, milestoneState, reachedMilestones } from './model.ts';
import { levelMapModule } from './module.ts';
import { openMilestone, setText, ticksToTimerText } from './new-feature.ts';
import { LevelMapServer } from './server.ts';
import { LevelMapSettings } from './settings.ts';
import { levelMapOf, levelMapStandIn } from './stand-in.ts';
import { aloneOnMap, checkUserState, levelMap } from './state.ts';

afterEach(() => void vi.restoreAllMocks());

/** A player who has come from level 1 to this one, and collected nothing yet. */
async function play(level: number, isKnown = true) {
  const server = new GameServer(levelMapStandIn, lobbyStandIn, promotionStandIn);
  await server.ask(LevelMapServer.state);
  server.change((player) => (player.level = level));
  const game = await startGame([], server, [...scenes, ...tutorialScenes]);
  game.session.get(LevelMapSettings).IsLevelMapOnBoardingTutorialShown = isKnown;
  await startModule(game.session, levelMapModule);
  const milestones = async () => reachedMilestones((await game.session.ask(levelMap))!);
  const coins = () => server.change((player) => player.coins - 1_000_000);
  return { ...game, server, milestones, coins };
}

test('a milestone pays once, when the answer is lost and after a double tap, and then counts as passed', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, server, milestones, coins, tap, see } = await play(2);
  const [first] = await milestones();
  const collect = levelMapStandIn['POST stage_data:level_map_service_path/level-map/collect']!;
  const pay = () => server.change((player) => collect(player, { level: 2 }));
  server.answer('level-map/collect', () => (pay(), Promise.reject(new Unreachable('The answer is lost'))));
  const opened = openMilestone(session, first!);
  await tap('collectBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  server.answer('level-map/collect', pay);
  const button = (await see('collectBtn')).press!;
  await tap('collectBtn');
  button.begin();
  button.end();
  expect([await opened, coins(), await milestones()]).toEqual([true, 25_000, []]);
});

test('free spins that a milestone promises can be played: the inbox leads to their machine', async () => {
  const server = new GameServer(levelMapStandIn, userBonusStandIn);
  await server.ask(LevelMapServer.state);
  server.change((player) => (player.level = 15));
  const { rewards } = await server.ask(LevelMapServer.collect, { level: 15 });
  const { machineId, featureAmount } = getMachineDataFromSubSku(rewards[0]!.skuData.subSkuId);
  const [bonus] = (await server.ask(UserBonusServer.list)).bonuses;
  await server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
  const machines = new MachineServer(readRulebook, new Random(1), server.row);
  const ask = (route: string) => machines.ask(machineId, { route, bet: 20_000, guid: route });
  await ask('startGame');
  await ask(buyFreeSpinsRoute);
  const [state, coins] = server.change((player) => [player.kept.get(`machine ${machineId}`), player.coins]);
  expect([state, coins]).toMatchObject([{ bet: 20_000, freeSpins: { left: featureAmount } }, 1_000_000]);
});

test('after its rewards are collected, a milestone opens the clans', async () => {
  const { session, milestones, tap } = await play(20);
  const opened: string[] = [];
  answer(Clans, { openArena: (_, { activationSource }) => (opened.push(activationSource), 'CLOSED') })(session);
  const clans = { ...(await milestones())[0]!, rewardType: 'OPEN_CLANS' as const };
  const collecting = openMilestone(session, clans);
  await tap('collectBtn');
  expect([await collecting, opened]).toEqual([true, ['LevelMap']]);
});

test('double XP is among the promotions as soon as it is collected', async () => {
  const { session, milestones, tap } = await play(5);
  followPromotions(session);
  const doubleXp = (await milestones()).find(({ rewardType }) => rewardType === 'DOUBLE_XP')!;
  const collecting = openMilestone(session, doubleXp);
  await tap('collectBtn');
  await collecting;
  expect(session.get(promotions).value.map(({ type }) => type)).toEqual(['DOUBLE_XP']);
});

test('the map tells how far the next milestone is now, not how far it was at the last level', async () => {
  const { session, server, see } = await play(7);
  await session.ask(levelMap);
  server.change((player) => (player.experience = 0.6 * economy.pointsIn(7)));
  session.start(openMap);
  expect((await see('nextProgressTxt')).text).toBe('60%');
});

test('whoever skips the tour of the map has done with all of it', async () => {
  const { session, see, tap } = await play(3, false);
  session.start(openMap);
  await see('bubbleTxt');
  await tap('skipBtn');
  await expect.poll(() => session.get(LevelMapSettings).IsLevelMapOnBoardingTutorialShown).toBe(true);
});

test('the end of the road is collected on the map, which closes and is over', async () => {
  const { session, server, tap } = await play(125);
  server.change((player) => (levelMapOf(player).collected = Array.from({ length: 124 }, (_, i) => i + 1)));
  await session.get(levelMap).refresh();
  session.get(LevelMapSettings).LevelMapPreviousShownLevel = 125;
  const visit = openMap(session);
  await tap('collectFinishBtn');
  await tap('collectBtn');
  await visit;
  expect(session.get(levelMap).value).toBeUndefined();
});

test('prizes that wait on the way can still be collected after the last one', async () => {
  const server = new GameServer(levelMapStandIn);
  await server.ask(LevelMapServer.state);
  server.change((player) => (player.level = 125));
  await server.ask(LevelMapServer.collect, { level: 125 });
  const { map } = await server.ask(LevelMapServer.state);
  const waiting = reachedMilestones(map!);
  expect(map!.progress.nextMilestoneLevel).toBe(waiting.at(-1)!.level);
  for (const { level } of waiting) await server.ask(LevelMapServer.collect, { level });
  expect((await server.ask(LevelMapServer.state)).map).toBeUndefined();
});

test('a claim that fails counts as no map, and a second screen of the map is dropped', async () => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue();
  const { session, server } = await play(1);
  server.answer('level-map/claim', () => Promise.reject(new Error('down')));
  expect([await checkUserState(session), complaints.mock.calls[0]?.[0]]).toEqual([
    false,
    expect.stringContaining('Exception during claim request.'),
  ]);
  const run = (name: string) => aloneOnMap(session, async () => name);
  expect(await Promise.all([run('first'), run('second')])).toEqual(['first', undefined]);
});

test('a player whose claim has failed has the map with their next level', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(levelMapStandIn, lobbyStandIn);
  server.answer('level-map/claim', () => Promise.reject(new Error('down')));
  const { session } = await startGame([levelMapModule], server);
  await expect.poll(() => server.calls.some((call) => call.endsWith('level-map/claim'))).toBe(true);
  const before = session.get(levelMap).isKnown;
  server.answer('level-map/claim', () => ({ isActive: true }));
  session.get(wallet).hear({ balance: 0, level: 2, progress: 0, changes: 99 });
  await expect.poll(() => session.get(levelMap).isKnown).toBe(true);
  expect(before).toBe(false);
});

test.each([
  [undefined, 'Reward Dto is NULL.'],
  [{ skuId: SkuId.UNKNOWN, skuData: {} }, 'SkuId is UNKNOWN.'],
  [{ skuId: 77, skuData: {} }, 'SkuId "77" is NOT SUPPORTED.'],
  [{ skuId: SkuId.COINS }, 'Reward skuData is NULL.'],
])('the reward %j is refused', (reward, why) => expect(() => LevelMapReward(reward)).toThrow(why));

test.each([
  [undefined, 'User progress Dto is NULL.'],
  [{ nextRewardType: '' }, 'User progress nextRewardType is NULL or EMPTY.'],
  [{ nextRewardType: 'moon' }, 'no reward type'],
  [{ nextRewardType: 'club_points', nextMilestoneLevel: 0 }, 'User progress nextMilestoneLevel value "0" is INVALID.'],
  [{ nextRewardType: 'coins', nextMilestoneLevel: 1, barProgress: -0.5 }, 'User progress barProgress value "-0.5" is INVALID.'],
])('the progress %j is refused', (progress, why) => expect(() => LevelMapUserProgress(progress)).toThrow(why));

test('a milestone with a broken reward is left out, and the others stay', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const milestone = (level: number, skuId: string) => ({
    level,
    rewardId: 'a',
    rewardType: 'coins',
    rewards: [{ skuId, skuData: { amount: 5 } }],
  });
  const progress = { nextRewardType: 'coins', nextMilestoneLevel: 1, barProgress: 0 };
  const { milestones } = reader(LevelMapState)({ progress, milestones: [milestone(2, 'new'), milestone(3, SkuId.GEMS)] });
  expect(milestones.map(({ level }) => level)).toEqual([3]);
});

test('a reached sign looks locked until the player has walked there', () => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue();
  const look = (status: string, awaits = false) => milestoneState({ status } as never, awaits);
  expect([look('ACTIVE'), look('ACTIVE', true), look('COLLECTED', true), look('LOCKED'), look('LOST')]).toEqual([
    'Reached',
    'Disabled',
    'Passed',
    'Disabled',
    undefined,
  ]);
  expect(complaints.mock.calls[0]?.[0]).toContain('Milestone\'s status "LOST" is NOT SUPPORTED.');
});

test.each([
  [59, 'txtTimer_hour_other'],
  [90_000, 'txtTimer_day_one'],
  [86_399, 'txtTimer_hour_other'],
])('%d seconds are told by "%s"', async (seconds, key) => {
  expect(ticksToTimerText((await startGame([], new GameServer())).session, seconds)).toBe(key);
});

test('a text that is not in the popup is named', async () => {
  const { session, screen } = await startGame([], new GameServer());
  const content = Object.assign(new SceneNode(screen.game), { id: 'content' });
  expect(() => setText(content, ['clubPoints', 'amountTxt'], '')).toThrow(
    'FAILED to find ContainerNode by id "clubPoints" in container with id "content"',
  );
  expect(() => setText(content, [], '')).toThrow('FAILED to find BitmapTextNode');
  void session;
});
