import { afterEach, expect, test, vi } from 'vitest';
import { accelerated } from '../../../framework/motion/wheel.ts';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import { OffersServer } from '../../../offers/personal-offers/server.ts';
import { personalOffersStandIn } from '../../../offers/personal-offers/stand-in.ts';
import { answer } from '../../../runtime/bus.ts';
import { hours } from '../../../runtime/durations.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { ordersOn } from '../../../stand-in/sales.ts';
import { GlimStore } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { legsOf } from '../board-games/api.ts';
import { boardGamesStandIn } from '../board-games/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { SnakesAndLadders, SnakesOutlet } from './api.ts';
import { progressSkus } from './arena.ts';
import { wayOf } from './board.ts';
import { activate, multiWheel, refusal, shield } from './boosters.ts';
import drawn from './galaxy.scene.ts';
import { boardType, dice, snakes } from './game.ts';
import { snakesV2 } from './module.ts';
import { snakesV2Rules } from './stand-in.ts';
import { spiral } from './theme.ts';
import { createMultiWheelSpinParams, sectorsFor } from './wheel.ts';

function newServer(given: (player: Player) => void = () => {}): GameServer {
  const server = new GameServer(boardGamesStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { SnakesV2: true, SnakesV2MultiWheel: true, SnakesV2Shield: true, SnakesV2AutoRoll: true });
    given(player);
  });
  return server;
}
afterEach(() => void vi.restoreAllMocks());

test('all galaxies are crossed by chance, with a new page after each hop, and pay what they have shown', async () => {
  const server = newServer();
  for (const stage of [1, 2, 3, 4, 5]) {
    let promised: unknown[] = [];
    const { rewards } = await playsToReward(server, {
      game: snakes,
      give: (player) => snakesV2Rules.giveDice(player, 60),
      move(info) {
        promised = [...info.boards[stage - 1]!.rewards];
        return [];
      },
      sees: ({ userState: { position }, boards }) => [position, boards.map(({ state }) => state)],
      isPaid: (result) => result.rewards.some(({ source }) => source === 'BOARD'),
    });
    expect(rewards.filter(({ source }) => source === 'BOARD').map(({ sku }) => sku)).toEqual(promised);
    expect(rewards.some(({ source }) => source === 'CHALLENGE')).toBe(stage === 5);
  }
});

test('the player hops in the arena, and the balance waits for what they find', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer((player) => Object.assign(snakesV2Rules.stateOf(player), { position: 28 }));
  const { session, tap, see } = await startGame([snakesV2], server, drawn);
  const visit = session.ask(SnakesAndLadders.openArena);
  expect((await see('diceTxt')).text).toBe('5');
  await tap('rollBtn');
  await tap('sceneBoardWin.object#collectBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
  await expect.poll(async () => (await see('stageTxt')).text).toBe('snlV2_stage');
  expect((await see('diceTxt')).text).toBe('4');
  await tap('sceneSnlV2Arena@.object#closeBtn');
  await visit;
});

test('a challenge that the operators end early says goodbye with the next hop', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  const { session, tap, see, tappable } = await startGame([snakesV2], server, drawn);
  const visit = session.ask(SnakesAndLadders.openArena);
  await see('diceTxt');
  server.change((player) => switchFor(player, { SnakesV2: false }));
  await tap('rollBtn');
  await tap('sceneInactive.object#okBtn');
  await visit;
  expect(tappable()).toEqual([]);
});

test('the galaxy beside the reels is that of the arena, wherever the player hops', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  const { session, screen, tap, see } = await startGame([snakesV2], server, drawn);
  const [arena, panel] = ['sceneSnlV2Arena@.object', 'sceneMissionItem.object'];
  /** The way in the panel, and the dice in both. */
  const shown = async () => {
    const nodes = await Promise.all([`${panel}#wayTxt`, `${panel}#diceTxt`, `${arena}#diceTxt`].map((id) => see(id)));
    return nodes.map(({ text }) => text);
  };
  const now = (dice: string) => [`${server.change((player) => snakesV2Rules.stateOf(player).position) + 1}/30`, dice, dice];

  offer(session, SnakesOutlet, screen);
  await tap(`${panel}#rollBtn`);
  await expect.poll(async () => (await see(`${panel}#diceTxt`)).text).toBe('4');
  session.start(() => session.ask(SnakesAndLadders.openArena));
  await expect.poll(shown).toEqual(now('4'));
  await tap(`${arena}#rollBtn`);
  await expect.poll(async () => (await shown())[2]).toBe('3');
  await expect.poll(shown).toEqual(now('3'));
  session.end();
});

test('a wheel that the player arms turns at once, and says by how much the next hop grows', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer((player) => snakesV2Rules.giveBooster(player, 'MOVE_BOOST', 1));
  const { session, tap, see } = await startGame([snakesV2], server, drawn);
  const visit = session.ask(SnakesAndLadders.openArena);
  await tap('multiWheelBtn');
  await expect.poll(async () => (await see('resultTxt')).text).toMatch(/^×[234]$/);
  await tap('sceneSnlV2Arena@.object#closeBtn');
  await visit;
});

test.each([
  { booster: multiWheel, tokens: undefined, says: "Multi wheel can't be activated: no dices available" },
  { booster: shield, tokens: undefined, says: '' },
  { booster: shield, tokens: 0, says: 'Shield activation cancelled: no dices available' },
  { booster: multiWheel, tokens: 2, armed: true, says: 'Multi wheel activation cancelled: already activated' },
  { booster: shield, tokens: 2, count: 0, says: 'Shield activation cancelled: no boosters available for activation' },
  { booster: multiWheel, tokens: 2, says: '' },
])('a booster with $tokens dice says "$says"', ({ booster, tokens, says, armed = false, count = 1 }) => {
  const boosters = { shieldCount: count, moveBoostCount: count, shieldOn: armed, moveBoostOn: armed, shieldUsed: false, moveMultiplier: 1 };
  const known = tokens === undefined ? undefined : { regularTokens: 0, expiringTokens: tokens, totalTokens: tokens, maxTokens: 9 };
  expect(refusal(booster, boosters, known) ?? '').toBe(says);
});

test('a booster that the server has armed stays so when the screen closes meanwhile', async () => {
  const server = newServer((player) => snakesV2Rules.giveBooster(player, 'PERSIST_SHIELD', 1));
  const { session } = await startGame([], server);
  await Promise.all([session.ask(snakes.board), session.ask(dice)]);
  const screen = session.child();
  const arming = activate(screen, shield).catch(() => 'closed');
  screen.end();
  await arming;
  await expect.poll(() => session.get(snakes.board).value.boosters).toMatchObject({ shieldCount: 0, shieldOn: true });
});

test('dice are offered after login and store, where a banner says so, and each time that the last one is spent', async () => {
  const server = newServer();
  const { session } = await startGame([snakesV2], server);
  const offered: string[] = [];
  answer(PersonalOffers, {
    triggerAndShow: (_, { transactionSourceType, showImmediately }) => {
      offered.push(`${transactionSourceType} ${showImmediately}`);
      return { is: 'closed' };
    },
  })(session);
  for (const hasShown of [false, true]) session.publish(InApps.shown, hasShown);
  session.publish(GlimStore.closed, {});
  session.publish(SnakesAndLadders.openOffer, { transactionSourceType: 'SNL_OFFER_FROM_INAPP', showImmediately: true });
  const { outOfDiceOffer } = await import('./offer.ts');
  const set = (totalTokens: number) => session.get(dice).set({ regularTokens: 0, expiringTokens: totalTokens, totalTokens, maxTokens: 9 });
  set(0);
  outOfDiceOffer(session);
  for (const count of [0, 3, 0, 0, 2, 0]) set(count);
  const spent = 'SNL_OFFER_ON_OUT_OF_DICE true';
  await expect
    .poll(() => offered)
    .toEqual(['SNL_OFFER_ON_LOGIN false', 'SNL_OFFER_ON_CLOSE_PAYMENT_PAGE false', 'SNL_OFFER_FROM_INAPP true', spent, spent]);
});

test('behind the last galaxy nothing is sold, also by an offer from before', async () => {
  const server = new GameServer(boardGamesStandIn, personalOffersStandIn);
  const { session } = await startGame([], server);
  const sold = () =>
    server.change((player) =>
      (['SNL_DICE', 'SNL_MULTI_WHEEL', 'SNL_PERSISTENT_SHIELD'] as const).filter((page) => ordersOn(player, page).length > 0),
    );
  const stand = (board: number) =>
    server.change((player) => {
      switchFor(player, { SnakesV2: true });
      Object.assign(snakesV2Rules.stateOf(player), { board, regular: 0, expiring: 0 });
    });
  stand(4);
  await session.ask(OffersServer.trigger, { triggerId: 'SNL_V2_OFFER', offerTypeIds: [] });
  expect(sold()).toEqual(['SNL_DICE', 'SNL_MULTI_WHEEL', 'SNL_PERSISTENT_SHIELD']);
  stand(5);
  expect(sold()).toEqual([]);
  server.skip(hours(7));
  expect((await session.ask(OffersServer.trigger, { triggerId: 'SNL_V2_OFFER', offerTypeIds: [] })).offers).toEqual([]);
});

test('the wheel turns as the operators say, and never for less than no time', async () => {
  const paramsWith = async (settings?: object) => {
    const server = newServer();
    const { session } = await startGame([], server);
    if (settings) server.answer('settings', () => ({ settings }));
    const { rotationDurationMs, rotationsCount, accelerationDurationMs, brakingDurationMs } = await createMultiWheelSpinParams(session);
    return [rotationDurationMs, rotationsCount, accelerationDurationMs, brakingDurationMs];
  };
  expect([
    await paramsWith(),
    await paramsWith({ multiWheelSpin: { rotationDurationMs: 4000 } }),
    await paramsWith({ multiWheelSpin: { rotationDurationMs: 200, rotationsCount: 1 } }),
  ]).toEqual([
    [2900, 3, 700, 1575],
    [3400, 3, 700, 1575],
    [0, 1, 700, 1575],
  ]);
  const ease = accelerated(2900, 700, 1575);
  const way = [0, 0.2, 0.4, 0.6, 0.8, 1].map(ease);
  expect(way).toEqual(way.toSorted((a, b) => a - b));
  expect([way[0], way.at(-1)]).toEqual([0, 1]);
});

const structure = {
  columns: 5,
  rows: 4,
  jumps: [
    { from: 4, to: 12 },
    { from: 9, to: 2 },
  ],
  prizes: [],
  wedges: [],
};
test.each([
  { from: 0, value: 3, way: [1, 2, 3], why: 'nothing starts there' },
  { from: 2, value: 2, way: [3, 4, 12], why: 'a rocket' },
  { from: 5, value: 4, way: [6, 7, 8, 9, 2], why: 'a worm' },
  { from: 5, value: 4, shieldUsed: true, way: [6, 7, 8, 9], why: 'a worm before a bubble' },
  { from: 3, value: 3, times: 2, way: [4, 5, 6, 7, 8, 9, 2], why: 'twice as far' },
  { from: 17, value: 6, way: [18, 19], why: 'the middle is the end' },
])('from $from by $value: $why', ({ from, value, way, shieldUsed = false, times = 1 }) => {
  const boosters = { shieldCount: 0, shieldOn: false, shieldUsed, moveBoostCount: 0, moveBoostOn: false, moveMultiplier: times };
  const result = { startPosition: from, wedge: { id: value, value }, regularTokens: 0, expiringTokens: 0, rewards: [], boosters };
  expect(wayOf(structure, result).map(({ cell }) => cell)).toEqual(way);
});

test('what the board pays has two places, and the wheel always shows what it has won', () => {
  const board = {
    boardName: '',
    stageNumber: 1,
    cellsQuantity: 1,
    boardCompleteMultiplierPercent: 0,
    state: 'ACTIVE',
    movesLeft: 0,
  } as const;
  const infoWith = (...rewards: ReturnType<typeof skuOf>[]) => ({ boards: [{ ...board, rewards }] }) as never;
  const [coins, gems] = [skuOf(SkuId.COINS, 5), skuOf(SkuId.GEMS, 1)];
  expect([progressSkus(infoWith(coins)), progressSkus(infoWith(gems)), progressSkus(infoWith(gems, coins))]).toEqual([
    { mainIcon: coins },
    { extraIcon: gems },
    { mainIcon: coins, extraIcon: gems },
  ]);
  const segment = (multiplier: number) => ({ multiplier, rewards: [] });
  expect(sectorsFor([segment(2), segment(3)], 3).map(({ multiplier }) => multiplier)).toEqual([2, 3, 2, 3, 2, 3]);
  expect(sectorsFor([], 5).map(({ multiplier }) => multiplier)).toEqual([5, 5, 5, 5, 5, 5]);
});

test('stars lie evenly on their spiral and never touch', () => {
  const stars = spiral(36, 584, 514);
  const gaps = stars.slice(1).map(({ x, y }, i) => Math.hypot(x - stars[i]!.x, y - stars[i]!.y));
  expect(Math.max(...gaps) - Math.min(...gaps)).toBeLessThan(12);
  const near = stars.flatMap((a, i) => stars.slice(i + 1).map((b) => Math.hypot(a.x - b.x, a.y - b.y)));
  expect(Math.min(...near)).toBeGreaterThan(50);
  expect(legsOf(0, 0, 3, [])).toEqual([]);
  expect(boardType).toBe('SNAKES_AND_LADDERS');
});
