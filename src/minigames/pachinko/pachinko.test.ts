import { beforeAll, expect, test, vi } from 'vitest';
import { Recovery } from '../../features/shared/recovery/api.ts';
import { recovery } from '../../features/shared/recovery/module.ts';
import { recoveryStandIn } from '../../features/shared/recovery/stand-in.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Random } from '../../runtime/random.ts';
import { Refused, Unreachable } from '../../runtime/server.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { coinsFor } from '../../stand-in/economy.ts';
import { amountOf, grant, item } from '../../stand-in/inventory.ts';
import { deliver, ordersOn } from '../../stand-in/sales.ts';
import { repeatChance } from '../../stand-in/testkit.ts';
import { recoveredPayments } from '../../store/api.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { PaymentServer } from '../../store/payments/server.ts';
import { paymentStandIn } from '../../store/payments/stand-in.ts';
import { PachinkoRewards } from '../../store/rewards/api.ts';
import { deliversNothing } from '../../store/testkit.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { Pachinko } from './api.ts';
import gameScenes from './game.scene.ts';
import { pachinko } from './module.ts';
import popupScenes from './popups.scene.ts';
import { PachinkoServer } from './server.ts';
import { pachinkoOf, pachinkoStandIn } from './stand-in.ts';

beforeAll(() => void vi.stubGlobal('navigator', {})); // asks it how dear data is

/** What costs something, explains the game, or leaves it for later. */
const leaves = /postponeBtn|buyBtn|boosterBtn|infoBtn|skipBtn|btnPriceSb|bigSKUsJackpot/;

const newServer = () =>
  new GameServer(currencyStandIn, recoveryStandIn, userBonusStandIn, paymentPageStandIn, paymentStandIn, pachinkoStandIn);
/** The player comes, as after a reload, and skips what only welcomes them. */
async function come(server: GameServer) {
  const game = await startGame([recovery, pachinko], server, [...gameScenes, ...popupScenes]);
  /** What leads on, as soon as there is anything. */
  const choices = async () => {
    for (;;) {
      const tappable = game.tappable();
      if (tappable.some((name) => name.endsWith('skipBtn'))) await game.tap('skipBtn');
      const useful = tappable.filter((name) => !leaves.test(name));
      if (useful.length > 0) return useful;
      await game.settle();
    }
  };
  return { ...game, choices };
}
const gameOn = (server: GameServer) => server.change((player) => pachinkoOf(player).games[0]);
const dropped = (server: GameServer) => gameOn(server)?.balls.filter((ball) => ball.dropped).length ?? 0;

test.each([
  { boardId: 1, why: 'the first board' },
  { boardId: 2, why: 'the hot one, with its drum' },
])('$why is played to its end by taps at random, with reloads in between, and pays once', async ({ boardId }) => {
  const random = new Random(boardId);
  const server = newServer();
  const before = server.change((player) => {
    grant(player, [item(SkuId.PACHINKO, { boardId })]);
    return { coins: player.coins, gems: amountOf(player, SkuId.GEMS) };
  });
  let won = { coins: 0, gems: 0 };
  for (let reloads = 0; gameOn(server) && reloads < 40; reloads++) {
    const { tap, choices, settle, session } = await come(server);
    for (let taps = 1 + random.next(4); taps > 0 && gameOn(server); taps--) {
      await tap(random.pick(await choices())!);
      await settle();
      won = gameOn(server) ?? won;
    }
    session.end();
  }
  const after = server.change((player) => ({ coins: player.coins - before.coins, gems: amountOf(player, SkuId.GEMS) - before.gems }));
  expect(gameOn(server)).toBeUndefined();
  expect(after).toEqual({ coins: won.coins, gems: won.gems });
  expect(after.coins).toBeGreaterThan(0);
});

test('two quick taps let one ball fall, and one that the server could not drop stays', async () => {
  const server = newServer();
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 1 })]));
  const { tap, see, settle, choices } = await come(server);
  await choices();
  await tap('playBtn');
  await choices(); // the board's introduction is over
  const sockets = [(await see('socket_2')).press!, (await see('socket_3')).press!];
  for (const press of sockets) press.begin();
  for (const press of sockets) press.end();
  await settle();
  expect(server.calls.filter((path) => path.endsWith('drop'))).toHaveLength(1);

  const fallen = dropped(server);
  server.answer(`pachinko/games/{gameId}/drop`, () => {
    throw new Unreachable('no answer');
  });
  await tap('socket_1');
  await tap('okBtn');
  expect(dropped(server)).toBe(fallen);
});

test('a game that the server refuses is left, whether a ball should fall or its prize is due', async () => {
  const refuse = () => {
    throw new Refused('pachinko', 200, 409);
  };
  for (const [path, isOver] of [
    ['pachinko/games/{gameId}/drop', false],
    ['pachinko/games/{gameId}/finish', true],
  ] as const) {
    const server = newServer();
    server.change((player) => {
      grant(player, [item(SkuId.PACHINKO, { boardId: 1 })]);
      const [game] = pachinkoOf(player).games;
      if (isOver) Object.assign(game!, { extraBalls: 9, balls: game!.balls.map((ball) => ({ ...ball, dropped: true })) });
    });
    server.answer(path, refuse);
    const { tap, settle, tappable } = await come(server);
    if (!isOver) await tap('playBtn');
    await tap(isOver ? 'collectBtn' : 'socket_1');
    await tap('okBtn');
    await settle();
    expect([tappable(), gameOn(server)?.gameId]).toEqual([[], expect.any(String)]);
  }
});

test('a game waits for an extra ball that has been paid for, and neither sells it again nor ends meanwhile', async () => {
  const server = newServer();
  server.change((player) => {
    grant(player, [item(SkuId.PACHINKO, { boardId: 1 }), item(SkuId.GEMS, 100)]);
    const [game] = pachinkoOf(player).games;
    game!.balls = game!.balls.map((ball) => ({ ...ball, dropped: true }));
  });
  deliversNothing(server);
  const { session, tap, settle, see, tappable } = await come(server);
  await tap('sceneExtraBall@.object#buyBtn');
  await tap('scenePaymentResultPopup@.object#okBtn');
  await settle();
  session.publish(Recovery.requestRecoveryFeaturesUpdate); // as any other feature does
  await settle();
  expect([tappable(), gameOn(server)?.gameId]).toEqual([[], expect.any(String)]);

  server.answer(PaymentServer.status.path, () => ({ status: 'CREATED' })); // the server has never charged it
  session.get(recoveredPayments).emit({ extra: { pageType: 'PACHINKO_EXTRA_BALL' } } as never);
  await see('sceneExtraBall@.object#buyBtn');
});

test('analytics hear of a board that the server could not open', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer();
  server.answer('pachinko/start', () => {
    throw new Unreachable('no answer');
  });
  const { session, tap, told } = await come(server);
  session.publish(Pachinko.playOrPostpone, { boardId: 1, isPlayed: true });
  await tap('okBtn');
  expect(told).toContain('PACHINKO_GAME_START_FAIL');
});

test('a preview that cannot be read leaves the others in their places, and none needs the id of a game', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  const server = newServer();
  const { session } = await come(server);
  server.answer('pachinko/previews', () => ({ gamePreviewBatch: [{ pins: 'none' }, { maxWin: 9000 }] }));
  const boards = [{ skuData: { boardId: 1 } }, { skuData: { boardId: 2 } }] as const;
  expect(await session.ask(Pachinko.possibleRewards, { requests: boards })).toEqual([]);
  expect(await session.ask(Pachinko.getMaxWin, boards[1])).toBe(9000);
});

test('a board that may wait is found in the inbox by those who have no time', async () => {
  const server = newServer();
  const { session, tap, settle } = await come(server);
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 2, jackpotBalls: 5 })]));
  session.publish(PachinkoRewards.received, { boardId: 2, openImmediately: false });
  await tap('postponeBtn');
  await settle();
  expect(server.change((player) => heldBonuses(player, 'PACHINKO_REWARD').map(({ items }) => items[0]?.skuData['jackpotBalls']))).toEqual([
    5,
  ]);
  expect(gameOn(server)).toBeUndefined();
});

test.each([
  ['PACHINKO_DELUXE', 1],
  ['PACHINKO_HEAT_DELUXE', 1],
  ['PACHINKO_OPTIONS_3', 3],
] as const)('%s, %i: a paid board brings on average what its price is worth, or a few times that', async (page, option) => {
  repeatChance();
  const server = newServer();
  const games = 25;
  const { before, worth } = server.change((player) => {
    const order = ordersOn(player, page).find(({ optionId }) => optionId === option)!;
    for (let i = 0; i < games; i++) deliver(player, order);
    return { before: player.coins, worth: coinsFor(player, order.cost) };
  });
  for (let game = gameOn(server); game; game = gameOn(server)) {
    const { gameId, jackpotBalls, balls } = game;
    const ball = balls.findIndex((one) => !one.dropped);
    if (jackpotBalls > 0) await server.ask(PachinkoServer.playJackpot, { gameId });
    else if (ball >= 0) await server.ask(PachinkoServer.dropBall, { gameId, ball, socket: 2 });
    else await server.ask(PachinkoServer.finish, { gameId });
  }
  const share = (server.change(({ coins }) => coins) - before) / games / worth;
  expect(share).toBeGreaterThan(1);
  expect(share).toBeLessThan(3.5);
});

test('nets that were bought for a board wait with it in the inbox', async () => {
  const server = newServer();
  const board = { boardId: '2' };
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 2 })]));
  await server.ask(PachinkoServer.getStartConfig, board);
  server.change((player) => deliver(player, ordersOn(player, 'PACHINKO_NET_BOOSTER')[0]!));
  await server.ask(PachinkoServer.postpone, board);
  server.change((player) => grant(player, heldBonuses(player, 'PACHINKO_REWARD')[0]!.items));
  expect(gameOn(server)?.hasNets).toBe(true);
});

test('whoever wants to play a board that has waited sees it next, and no prize or offer before it', async () => {
  const server = newServer();
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 1 })]));
  const { session, see, tap, choices } = await come(server);
  await see('playBtn');
  let isNext = false;
  void interrupt(session, { rank: 'reward' }, () => void (isNext = true));
  await tap('playBtn');
  await choices();
  expect(isNext).toBe(false);
});

test('after a login a new board may wait, and one that has begun goes on', async () => {
  const server = newServer();
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 1 })]));
  const first = await come(server);
  await first.tap('playBtn');
  await first.tap('socket_1');
  await first.settle();
  first.session.end();
  const { choices } = await come(server);
  expect(await choices()).not.toContainEqual(expect.stringContaining('playBtn'));
});

test('others learn what a board could bring, and the server is asked once', async () => {
  const server = newServer();
  const { session } = await come(server);
  const requests = [{ skuData: { boardId: 1, maxWin: 4000 } }, { skuData: { boardId: 2, maxWin: 9000 } }];
  expect(await session.ask(Pachinko.possibleRewards, { requests })).toEqual([4000, 9000]);
  expect(await session.ask(Pachinko.getMaxWin, { skuData: { maxWin: 9000, boardId: 2 } })).toBe(9000);
  expect(server.calls.filter((path) => path.includes('previews'))).toHaveLength(1);
});
