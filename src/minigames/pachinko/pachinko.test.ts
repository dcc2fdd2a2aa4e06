import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { postProcess, skuOf } from '../../store/rewards/api.ts';
import { userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { pachinko } from './module.ts';
import { boards } from './stand-in.ts';

test('a board that the player gets pays what its balls win, and no more than it has promised', async () => {
  const server = new GameServer(userBonusStandIn);
  const { session, tap } = await startGame([pachinko], server);
  const board = { boardId: 1, balls: boards[1]!.balls, maxWin: 4000 };
  server.change((player) => {
    player.coins = 0;
    grant(player, [item(SkuId.PACHINKO, board)]);
  });
  await postProcess(session, [skuOf(SkuId.PACHINKO, board)]);
  await tap('okBtn');
  const won = () => session.get(wallet).status.balance;
  await expect.poll(won).toBeGreaterThanOrEqual(400);
  expect(won()).toBeLessThanOrEqual(4000);
});
