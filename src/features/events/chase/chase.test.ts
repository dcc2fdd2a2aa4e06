import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../stand-in/sales.ts';
import { days, minutes } from '../../../stand-in/time.ts';
import { skuOf, SkuId } from '../../../store/rewards/api.ts';
import { type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { heldBonuses, userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { XHunt } from './api.ts';
import { openArena } from './arena.ts';
import { getSkuIconUrls, getSkuText, innerCircleTriggers } from './assets.ts';
import chaseScenes from './chase.scene.ts';
import { chase, chaseBonuses, collectPrize, expiredBonuses } from './chase.ts';
import { buildChaseState, countPrizes, mergeChases, passPrizes, updatePrizes } from './model.ts';
import { xHunt } from './module.ts';
import { XHuntServer } from './server.ts';
import { chaseOf, chaseStandIn, walk } from './stand-in.ts';

const configuration = {
  assetKey: 'test',
  milestones: [5, 10].map(() => ({
    prizes: [
      { type: 'FREE' as const, rewards: [] },
      { type: 'PASS' as const, rewards: [] },
    ],
  })),
  triggers: [],
  showTriggerScreen: true,
  showPaymentScreen: true,
};
const record = (steps: number, more = {}) => ({
  steps,
  hasPass: false,
  remainingTimeMs: 60_000,
  milestones: [{ stepsRequired: 5 }, { stepsRequired: 10 }],
  ...more,
});
const bonus = (bonusId: string, step: number, type: string, chaseId = 'a'): UserBonus => ({
  bonusId,
  bonusType: 'X_HUNT',
  coins: 0,
  skuUnitResults: [],
  bonusInfo: { chaseId, step, type },
  endsIn: undefined,
});
const stateWith = (steps: number, bonuses: readonly UserBonus[], hasPass = false) =>
  updatePrizes(buildChaseState('a', record(steps, { hasPass }), configuration), { hasPass }, bonuses);
const rewardStates = (state = stateWith(0, [])) => state.milestones.flatMap(({ prizes }) => prizes.map(({ rewardState }) => rewardState));

test.each([
  { steps: 0, held: [], hasPass: false, states: ['UNREACHED', 'LOCKED', 'UNREACHED', 'LOCKED'], why: 'a new chase' },
  { steps: 5, held: [bonus('1', 5, 'free')], hasPass: false, states: ['REACHED', 'LOCKED', 'UNREACHED', 'LOCKED'], why: 'just reached' },
  { steps: 5, held: [], hasPass: false, states: ['COLLECTED', 'LOCKED', 'UNREACHED', 'LOCKED'], why: 'paid already' },
  {
    steps: 7,
    held: [bonus('1', 5, 'pass')],
    hasPass: true,
    states: ['COLLECTED', 'REACHED', 'UNREACHED', 'UNREACHED'],
    why: 'with the pass',
  },
  {
    steps: 0,
    held: [{ ...bonus('1', 5, 'free'), bonusInfo: 'no' }],
    hasPass: false,
    states: ['UNREACHED', 'LOCKED', 'UNREACHED', 'LOCKED'],
    why: 'it cannot be read',
  },
])('$why: $states', ({ steps, held, hasPass, states }) => {
  expect(rewardStates(stateWith(steps, held, hasPass))).toEqual(states);
});

test('prizes of a pass that the player does not have are not counted', () => {
  expect(countPrizes(stateWith(10, [bonus('1', 10, 'free')]))).toEqual({ total: 2, collected: 1, uncollected: 1 });
});

test('whoever is offered the pass reads what it brings at once, and how far the rest is', () => {
  const [free, first, second] = [3, 8, 15].map((amount) => [skuOf(SkuId.GEMS, amount)]);
  const milestones = [first!, second!].map((rewards) => ({
    prizes: [
      { type: 'FREE' as const, rewards: free! },
      { type: 'PASS' as const, rewards },
    ],
  }));
  expect(passPrizes(buildChaseState('a', record(7), { ...configuration, milestones }))).toEqual({
    reached: first,
    ahead: second,
    stepsLeft: 3,
  });
});

test('late answers take nothing back, and what is paid is not offered again', () => {
  const older = stateWith(5, [bonus('1', 5, 'free')], true);
  const paid = updatePrizes(older, older, []);
  const late = mergeChases(paid, stateWith(3, [bonus('1', 5, 'free')]))!;
  expect([late.steps, late.hasPass, rewardStates(late)[0]]).toEqual([5, true, 'COLLECTED']);
  // A bonus that comes a little later than the steps is there to be taken.
  expect(rewardStates(mergeChases(stateWith(5, []), stateWith(5, [bonus('2', 5, 'free')]))!)[0]).toBe('REACHED');
});

test('a chase that is over ends now, and its end does not move', () => {
  const before = clock.now();
  const { endsAt } = buildChaseState('a', record(0, { remainingTimeMs: -5000 }), configuration);
  expect([before <= endsAt, endsAt <= clock.now()]).toEqual([true, true]);
  const first = stateWith(0, []);
  expect(mergeChases(first, { ...first, endsAt: first.endsAt + 400 })!.endsAt).toBe(first.endsAt);
});

async function enter() {
  const server = new GameServer({ ...chaseStandIn, ...userBonusStandIn });
  server.change((player) => switchFor(player, { xHunt: true }));
  const game = await startGame([], server, chaseScenes);
  await game.session.ask(chase);
  const steps = () => game.session.get(chase).value?.steps;
  return { ...game, server, steps };
}

test('steps come by message, late and twice, and reached prizes are paid once from whichever place', async () => {
  const { session, server, steps, say } = await enter();
  const before = steps()!;
  server.change((player) => walk(player, 'SPIN', 12));
  await expect.poll(steps).toBe(before + 12);
  say('xhunt.stepsReceived', { chaseId: session.get(chase).value!.chaseId, steps: before + 1, added: 1, triggerId: 'SPIN' });
  const firstPrize = () => session.get(chase).value!.milestones[0]!.prizes[0]!;
  await expect.poll(() => firstPrize().rewardState).toBe('REACHED');
  const coins = server.change((player) => player.coins);
  const paid = await Promise.all([collectPrize(session, firstPrize()), collectPrize(session, firstPrize())]);
  expect([paid.filter(Boolean).length, steps(), firstPrize().rewardState]).toEqual([1, before + 12, 'COLLECTED']);
  expect(await collectPrize(session, firstPrize())).toBeUndefined();
  expect(server.change((player) => player.coins)).toBeGreaterThan(coins);
});

test('a prize that was taken from the inbox is taken on the road, too', async () => {
  const { session, server } = await enter();
  server.change((player) => walk(player, 'SPIN', 12));
  const { chaseId } = session.get(chase).value!;
  await expect.poll(async () => (await chaseBonuses(session, chaseId)).length).toBe(1);
  await session.get(userBonuses).collect((await chaseBonuses(session, chaseId))[0]!.bonusId);
  expect(session.get(chase).value!.milestones[0]!.prizes[0]!.rewardState).toBe('COLLECTED');
});

test('what a chase has brought outlasts it', async () => {
  const { session, server } = await enter();
  server.change((player) => walk(player, 'SPIN', 12));
  server.skip(days(28));
  await session.get(chase).refresh();
  expect((await expiredBonuses(session)).length).toBe(1);
  expect(server.change((player) => heldBonuses(player, 'X_HUNT')).length).toBe(1);
});

test('a prize that waits grows with the player, as the road shows it', async () => {
  const server = new GameServer({ ...chaseStandIn, ...userBonusStandIn });
  server.change((player) => {
    switchFor(player, { xHunt: true });
    player.level = 19;
    walk(player, 'SPIN', 10);
    player.level = 20;
  });
  const [{ chaseId }] = (await server.ask(XHuntServer.chases)).chases as [{ chaseId: string }];
  const shown = (await server.ask(XHuntServer.chase, { chaseId })).configuration!.milestones[0]!.prizes[0]!.rewards;
  expect(shown).toMatchObject(server.change((player) => heldBonuses(player, 'X_HUNT')[0]!.items));
});

test('a pass that is paid after the last second brings what the chase had earned, and in its last minutes none is sold', () => {
  const server = new GameServer({ ...chaseStandIn, ...userBonusStandIn });
  const endsAt = server.change((player) => {
    switchFor(player, { xHunt: true });
    walk(player, 'SPIN', 30);
    return chaseOf(player).season.endsAt;
  });
  const offered = () => server.change((player) => ordersOn(player, 'X_HUNT_PASS')[0]);
  server.skip(endsAt - clock.now() - minutes(11));
  const order = offered()!;
  server.skip(endsAt - clock.now() - 1000);
  const late = offered();
  server.skip(minutes(1));
  const [prizes, hasPass] = server.change((player) => {
    deliver(player, order);
    return [heldBonuses(player, 'X_HUNT').map(({ bonusInfo }) => bonusInfo), chaseOf(player).hasPass];
  });
  expect([late, hasPass, prizes]).toMatchObject([
    undefined,
    false,
    [
      { type: 'free', step: 10 },
      { type: 'free', step: 25 },
      { type: 'pass', step: 10 },
      { type: 'pass', step: 25 },
    ],
  ]);
});

test('whoever pays for the pass on two devices gets coins for the second payment', () => {
  const server = new GameServer({ ...chaseStandIn, ...userBonusStandIn });
  server.change((player) => {
    switchFor(player, { xHunt: true });
    const order = ordersOn(player, 'X_HUNT_PASS')[0]!;
    deliver(player, asPaid(player, order));
    expect(asPaid(player, order).items).toEqual([item(SkuId.COINS, coinsFor(player, order.cost))]);
  });
});

test('a chase that ends over its open road closes it, and pays the prize that waited there', async () => {
  const { session, server, tap, see, tappable } = await enter();
  server.change((player) => walk(player, 'SPIN', 12));
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  const visit = session.run((me) => openArena(me, 'test'));
  await see('sceneArena@.object#road');
  server.skip(session.get(chase).value!.endsAt - clock.now());
  await tap('sceneGoodbye@.object#collectBtn');
  await visit;
  expect([coins() > before, tappable()]).toEqual([true, []]);
});

test('others hear of the chase while there is one', async () => {
  const server = new GameServer({ ...chaseStandIn, ...userBonusStandIn });
  server.change((player) => switchFor(player, { xHunt: true }));
  const { session } = await startGame([xHunt], server);
  expect(await session.ask(XHunt.info, {})).toMatchObject({ hasPass: false, uncollected: 0 });
  expect(await session.ask(XHunt.checkHidePayment)).toBe(false);
  server.answer(XHuntServer.chases.path, () => ({ chases: [] }));
  await session.get(chase).refresh();
  expect(await session.ask(XHunt.info, {})).toBeNull();
});

test('only coins and gems have a caption, and missing pictures are nothing', async () => {
  const server = new GameServer({});
  server.answer('assets', () => ({
    assets: [{ id: 'xhunt_skuicons_a', items: [{ name: '2', kind: 'IMAGE', data: 'gem.png' }] }],
  }));
  const { session } = await startGame([], server);
  expect([getSkuText(session, skuOf(SkuId.GLIM_CARDS, 3)), getSkuText(session, skuOf(SkuId.GEMS, 3)) !== '']).toEqual(['', true]);
  expect(await getSkuIconUrls(session, 'a', [undefined, '2', '3'])).toEqual([undefined, 'gem.png', undefined]);
  expect(await innerCircleTriggers(session, 'xhunt_ic_triggers_a')).toEqual([]);
});
