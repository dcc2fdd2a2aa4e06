import { expect, test, vi } from 'vitest';
import type { ListNode } from '../../../../engine/input/list.ts';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { skipTutorial } from '../../../../framework/tutorial/progress.ts';
import { widgets } from '../../../../framework/widgets/widget.ts';
import { arenaRewardsModule } from '../../../../lobby/arena-rewards/module.ts';
import { arenaRewardsStandIn, collectArenaReward, holdArenaReward } from '../../../../lobby/arena-rewards/stand-in.ts';
import { clock } from '../../../../runtime/clock.ts';
import { sum } from '../../../../runtime/numbers.ts';
import { reaches } from '../../../../runtime/observable.ts';
import { reader } from '../../../../runtime/record.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { coinsFor, usualBet } from '../../../../stand-in/economy.ts';
import { raise, Spun } from '../../../../stand-in/events.ts';
import { switchFor } from '../../../../stand-in/flags.ts';
import { amountOf, grant, item } from '../../../../stand-in/inventory.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { days, hours, minutes } from '../../../../stand-in/time.ts';
import { currencyStandIn } from '../../../../store/balance/stand-in.ts';
import { bundlesStandIn } from '../../../../store/bundles/stand-in.ts';
import { dashPointsStandIn } from '../../../../store/dash-points/stand-in.ts';
import { paymentPageStandIn } from '../../../../store/pages/stand-in.ts';
import { heldBonuses } from '../../../../store/user-bonuses/stand-in.ts';
import { achievementsStandIn } from '../../../albums/achievements/stand-in.ts';
import { timeChallengesStandIn } from '../../time-challenges/stand-in.ts';
import arenaScenes from '../arena.scene.ts';
import { openArena } from '../arena.ts';
import cardScenes from '../cards.scene.ts';
import { challenges } from '../challenges/challenges.ts';
import { shownMissions } from '../challenges/missions.ts';
import { SUPER_MISSION_ID } from '../in-machine/widgets.ts';
import { dashMarketStandIn } from '../market/stand-in.ts';
import { dashesModule } from '../module.ts';
import { momentumStandIn } from '../momentum/stand-in.ts';
import { boost, dashes } from '../pass/stand-in.ts';
import rewardsScenes from '../rewards.scene.ts';
import { dashesOf, dashesStandIn } from '../stand-in.ts';
import { markTutorialSeen, tutorialType } from '../tutorial.ts';
import { sharpDasher, shownBooster } from './booster.ts';
import { SuperDashServer, superDashRewardType } from './server.ts';
import { superDashOf, superDashStandIn } from './stand-in.ts';
import { superDash, superDashEnd, superDashFrom } from './super-dash.ts';

test.each([
  ['without conditions', { ttl: 5 }, true],
  ['with one condition only', { ttl: 5, conditions: { completed: { progress: 0, target: 5 } } }, true],
  ['that has ended before it began', { ttl: -1 }, false],
  ['with half a condition', { ttl: 5, conditions: { skip: { progress: 1 } } }, false],
])('a super dash %s', (_, record, isGood) => {
  const read = () => reader(SuperDashServer.state.answer)(record);
  if (isGood) expect(read()).toMatchObject(record);
  else expect(read).toThrow('should be');
});

test.each([
  ['still runs', hours(2), hours(2)],
  ['is over', -1, hours(72)],
])('the timer of a super dash whose mission %s', (_, left, shown) => {
  const challenge = { expiration: clock.now() + left } as Parameters<typeof superDashFrom>[1];
  expect(superDashEnd(superDashFrom({ ttl: hours(72), conditions: undefined }, challenge)) - clock.now()).toBeCloseTo(shown, -3);
});

async function play(given: (server: GameServer) => unknown = () => {}) {
  const server = new GameServer(
    dashesStandIn,
    superDashStandIn,
    dashMarketStandIn,
    timeChallengesStandIn,
    momentumStandIn,
    achievementsStandIn,
    dashPointsStandIn,
    bundlesStandIn,
    arenaRewardsStandIn,
    currencyStandIn,
    paymentPageStandIn,
  );
  server.change((player) => {
    player.level = 30;
    switchFor(player, { superDash: true, changeSuperDash: true });
  });
  given(server);
  const game = await startGame([arenaRewardsModule, dashesModule], server, [...arenaScenes, ...cardScenes, ...rewardsScenes]);
  await skipTutorial(game.session, tutorialType, 'Local');
  markTutorialSeen(game.session);
  return { ...game, server };
}

const elsewhere = { progress: 30, target: 80, expiration: hours(5), assetKeys: [] };
test.each([
  ['runs', 'PROGRESS', ['30 / 80', 'active']],
  ['is done', 'COLLECT_REWARD', ['30 / 80', 'ready']],
])('a super dash that is counted as no achievement, and %s', async (_, status, expected) => {
  const { session, see } = await play((server) => {
    server.answer('super-dash', () => ({ ttl: hours(72) }));
    server.answer('time-challenges/{key}', () => ({ challenge: { ...elsewhere, status } }));
  });
  session.start((me) => openArena(me, 'SHARP_DASHER'));
  const [card, progress] = [
    await see('sceneSuperDashPanel.object#containerDashesWide'),
    await see('sceneSuperDashPanel.object#missionProgressTxt'),
  ];
  await expect.poll(() => [progress.text, card.state]).toEqual(expected);
});

test('a finished super dash that names no reward is paid by what waits among those of the arena', async () => {
  const { session, server, tap, see } = await play((given) => {
    given.answer('super-dash', () => ({ ttl: hours(72) }));
    given.answer('time-challenges/{key}', () => ({ challenge: { ...elsewhere, status: 'COLLECT_REWARD' } }));
  });
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  session.start((me) => openArena(me, 'SHARP_DASHER'));
  await tap('sceneSuperDashPanel.object#collectRewardBtn'); // nothing waits yet
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  server.change((player) => void holdArenaReward(player, [item(SkuId.GEMS, 30)], superDashRewardType));
  await tap('sceneSuperDashPanel.object#collectRewardBtn');
  await see('continueBtn');
  expect(gems() - before).toBe(30);
});

test('a booster whose own end the server does not name lasts as long as its stage', async () => {
  const stage = { stageLevel: 10, stageMultiplier: 2, stages: [{ level: 10, bundleId: 701 }], multipliers: [2] };
  const { session, see } = await play((server) => {
    server.change((player) => (superDashOf(player).isOpen = true));
    server.answer('sharp-dasher', () => ({ ...stage, stageExpiration: clock.now() + hours(2) }));
  });
  session.start((me) => openArena(me));
  const panel = await see('sharpDasherPanel');
  await expect.poll(() => [panel.visible, panel.state]).toEqual([true, 'OpenPanel']);
});

test('whoever asks for the arena while it opens joins the visit', async () => {
  const { session, tap } = await play();
  const visits = [openArena(session), session.run((me) => openArena(me, 'REWARDS'))];
  await tap('sceneDashesArena@.object#closeBtn');
  expect(await Promise.all(visits)).toHaveLength(2);
});

test('a change of the super dash that gets no answer is told, and can be asked for again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, server, tap, see } = await play((given) => given.change((player) => (superDashOf(player).isOpen = true)));
  server.failOnce(SuperDashServer.changeOption.path);
  session.start((me) => openArena(me, 'SHARP_DASHER'));
  await tap('sceneSuperDashPanel.object#changeBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await tap('sceneSuperDashPanel.object#changeBtn');
  expect((await see('sceneGenericPopup@.object#leftBtn')).isDisposed).toBe(false);
});

test('a changed super dash is there also where the answer says nothing of it', async () => {
  const { session, server, tap } = await play((given) => given.change((player) => (superDashOf(player).isOpen = true)));
  const { path, base } = SuperDashServer.change;
  server.answer(path, () => {
    server.change((player) => superDashStandIn[`POST ${base}/${path}`]!(player, {}));
    return {};
  });
  const mission = () => session.get(superDash).value?.challenge?.mission?.achievementId;
  const before = (await session.ask(superDash))?.challenge?.mission?.achievementId;
  session.start((me) => openArena(me, 'SHARP_DASHER'));
  await tap('sceneSuperDashPanel.object#changeBtn');
  await tap('sceneGenericPopup@.object#rightBtn');
  await expect.poll(() => mission() !== undefined && mission() !== before).toBe(true);
});

test('the super dash stands beside the reels also where the server knows no booster', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session } = await play((server) => {
    server.change((player) => (superDashOf(player).isOpen = true));
    server.answer('sharp-dasher', () => null);
  });
  await expect.poll(() => session.get(widgets).value.map(({ mission }) => mission)).toContain(SUPER_MISSION_ID);
});

test('a booster that the server starts by itself is there some minutes later', async () => {
  const { session, server } = await play((given) => given.change((player) => (superDashOf(player).isOpen = true)));
  expect((await session.ask(sharpDasher))?.stageLevel).toBe(0);
  server.change((player) => void boost(player));
  server.skip(minutes(5));
  await expect.poll(() => session.get(shownBooster).value?.stageLevel).toBe(1);
});

test('more time for the booster is offered where the player sees it', async () => {
  const { session, see } = await play((server) => {
    server.change((player) => ((superDashOf(player).isOpen = true), boost(player)));
    server.skip(hours(23.8));
  });
  session.start((me) => openArena(me));
  const offer = await see('extraTime');
  const cards = (await see('sceneDashesArena@.object#cards')) as unknown as ListNode;
  const look = () => {
    for (let frame = 0; frame < 60; frame++) cards.game.frame(16);
    return [offer.visible, cards.end > 0, cards.end - cards.scroll];
  };
  await expect.poll(look).toEqual([true, true, 0]);
});

test('beside the reels a stage that is over sells more time, and goes with its booster', async () => {
  const { session, server } = await play((server) => {
    server.change((player) => ((superDashOf(player).isOpen = true), boost(player)));
    server.answer('time-challenges/{key}', () => ({}));
  });
  const state = () => session.get(widgets).value.find(({ mission }) => mission === SUPER_MISSION_ID)?.state.value;
  await expect.poll(() => state()?.until).toBeGreaterThan(clock.now());
  server.skip(hours(24));
  await expect.poll(() => state()?.action).toBe('dashes_moreTime');
  server.skip(hours(12));
  await expect.poll(state).toBeUndefined();
});

test.each([
  ['', 0],
  [', also when the player has changed one', 3],
])('each week three super dashes pay well%s; those that follow give back a small part of their bets', async (_, changedAt) => {
  const server = new GameServer(superDashStandIn);
  server.change((player) => {
    player.level = 60;
    superDashOf(player).isOpen = true;
  });
  const spinsFor: Readonly<Record<string, number>> = { spins: 1, wins: 3, bigWins: 100 };
  /** In usual bets for a spin. */
  const finish = () =>
    server.change((player) => {
      const { mission } = superDashOf(player);
      const spins = mission.target * spinsFor[mission.counts]!;
      const before = [player.coins, amountOf(player, SkuId.GEMS)] as const;
      mission.progress = mission.target - 1;
      raise(player, Spun, { machine: 7, kind: 'spin', bet: 1000, win: 10_000 });
      collectArenaReward(player, mission.rewardId);
      const worth = player.coins - before[0] + ((amountOf(player, SkuId.GEMS) - before[1]) * coinsFor(player, 1)) / 50;
      return worth / usualBet(player) / spins;
    });
  const paid: number[] = [];
  while (paid.length < 6) {
    if (paid.length + 1 === changedAt) {
      const { type, target } = await server.ask(SuperDashServer.changeOption);
      await server.ask(SuperDashServer.change);
      expect(server.change((player) => superDashOf(player).mission)).toMatchObject({ counts: type, target });
    }
    paid.push(finish());
  }
  expect(Math.min(...paid.slice(0, 3))).toBeGreaterThan(0.2);
  expect(Math.max(...paid.slice(3))).toBeLessThan(0.05);
});

test.each([
  ['nobody has collected', () => {}, [30 + 10]],
  ['is collected a second later', (player: Player, rewardId: number) => collectArenaReward(player, rewardId), []],
])('a super dash whose gift %s brings it at the end, with all that the booster adds', (_, collect, inInbox) => {
  const server = new GameServer(superDashStandIn);
  const gems = () => server.change((player) => (superDashOf(player), amountOf(player, SkuId.GEMS)));
  server.change((player) => {
    player.level = 30;
    Object.assign(superDashOf(player), { isOpen: true });
    superDashOf(player).mission.progress = superDashOf(player).mission.target - 1;
  });
  server.spin({ win: 1 });
  const before = gems();
  const { rewardId } = server.change((player) => superDashOf(player).mission);
  server.skip(days(7));
  server.change((player) => collect(player, rewardId));
  const held = server.change((player) => (superDashOf(player), heldBonuses(player, 'PROMOTION')));
  expect(held.map(({ items }) => sum(items.map(({ skuId, skuData }) => (skuId === SkuId.GEMS ? skuData.amount! : 0))))).toEqual(inInbox);
  server.change((player) => held.forEach(({ items }) => grant(player, items)));
  expect(gems() - before).toBe(30 + 10);
});

test('the missions of a day open the super dash; it is paid once, and its booster doubles the points that follow', async () => {
  const { session, tap, see, server } = await play();
  const locked = (await session.ask(superDash))?.status;
  server.change((player) => {
    for (const mission of dashesOf(player).missions) mission.status = 'FINISHED';
  });
  await Promise.all([session.get(challenges).refresh(), session.get(superDash).refresh()]);
  server.change((player) => (superDashOf(player).mission.progress = superDashOf(player).mission.target - 1));
  server.spin({ win: 1 });
  await reaches(session, session.get(shownMissions), (now) => now.SUPER?.challenge.status === 'FINISHED');
  const before = server.change((player) => dashes.mine(player).points);
  session.start((me) => openArena(me));
  await tap('sceneSuperDashPanel.object#collectRewardBtn');
  await tap('continueBtn');
  const next = await see('sceneRewards@.object#nextDashTxt');
  await reaches(session, session.get(shownBooster), (now) => now?.stageLevel === 1);
  const points = server.change((player) => dashes.mine(player).points) - before;
  await expect.poll(() => next.text).not.toBe('');
  expect([locked, points, session.get(sharpDasher).value?.stageMultiplier]).toEqual(['LOCKED', 60, 2]);
});
