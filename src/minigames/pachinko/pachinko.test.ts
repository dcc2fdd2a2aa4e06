import { expect, test, vi } from 'vitest';
import { recovery } from '../../features/app/recovery/module.ts';
import { recoveryStandIn } from '../../features/app/recovery/stand-in.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Random } from '../../runtime/random.ts';
import { Unreachable } from '../../runtime/server.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { amountOf, grant, item } from '../../stand-in/inventory.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { PachinkoRewards } from '../../store/rewards/api.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { Pachinko } from './api.ts';
import gameScenes from './game.scene.ts';
import { pachinko } from './module.ts';
import popupScenes from './popups.scene.ts';
import { pachinkoOf, pachinkoStandIn } from './stand-in.ts';

const newServer = () => new GameServer(recoveryStandIn, userBonusStandIn, paymentPageStandIn, pachinkoStandIn);
const come = (server: GameServer) => startGame([recovery, pachinko], server, [...gameScenes, ...popupScenes]);
const gameOn = (server: GameServer) => server.change((player) => pachinkoOf(player).games[0]);
const dropped = (server: GameServer) => gameOn(server)?.balls.filter((ball) => ball.dropped).length ?? 0;

/** What costs something, or explains the game. */
const leaves = /buyBtn|boosterBtn|infoBtn|skipBtn|btnPriceSb|bigSKUsJackpot/;

test.each([
  { boardId: 1, why: 'the first board' },
  { boardId: 2, why: 'the hot one, with its drum' },
])('$why is played to its end by taps at random, with a reload after each, and pays once', async ({ boardId }) => {
  const random = new Random(boardId);
  const server = newServer();
  const before = server.change((player) => {
    grant(player, [item(SkuId.PACHINKO, { boardId })]);
    return { coins: player.coins, gems: amountOf(player, SkuId.GEMS) };
  });
  let won = { coins: 0, gems: 0 };
  for (let reloads = 0; gameOn(server) && reloads < 200; reloads++) {
    const { tappable, tap, settle, session } = await come(server);
    for (let turns = 0; turns < 6 && !tappable().some((name) => !leaves.test(name)); turns++) await settle();
    const next = random.pick(tappable().filter((name) => !leaves.test(name)));
    const { coins = 0, gems = 0 } = gameOn(server) ?? {};
    if (next) await tap(next);
    await settle();
    won = gameOn(server) ?? { coins, gems };
    session.end();
  }
  const after = server.change((player) => ({ coins: player.coins - before.coins, gems: amountOf(player, SkuId.GEMS) - before.gems }));
  expect(gameOn(server)).toBeUndefined();
  expect(after).toEqual({ coins: won.coins, gems: won.gems });
  expect(after.coins).toBeGreaterThan(0);
});

test('two quick taps let one ball fall, and a ball whose answer got lost is not lost', async () => {
  const server = newServer();
  server.change((player) => grant(player, [item(SkuId.PACHINKO, { boardId: 1 })]));
  const { tap, see, settle } = await come(server);
  await see('socket_2');
  const sockets = [tap('socket_2'), tap('socket_3')];
  await sockets[0];
  await settle();
  expect(dropped(server)).toBeGreaterThanOrEqual(1);

  const fallen = dropped(server);
  server.answer(`pachinko/games/{gameId}/drop`, () => {
    throw new Unreachable('no answer');
  });
  await tap('socket_1');
  await tap('okBtn');
  expect(dropped(server)).toBe(fallen);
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

test('others learn what a board could bring, and the server is asked once', async () => {
  const server = newServer();
  const { session } = await come(server);
  const requests = [{ skuData: { boardId: 1, maxWin: 4000 } }, { skuData: { boardId: 2, maxWin: 9000 } }];
  expect(await session.ask(Pachinko.possibleRewards, { requests })).toEqual([4000, 9000]);
  expect(await session.ask(Pachinko.getMaxWin, { skuData: { maxWin: 9000, boardId: 2 } })).toBe(9000);
  expect(server.calls.filter((path) => path.includes('previews'))).toHaveLength(1);
  expect(vi.isFakeTimers()).toBe(false);
});
