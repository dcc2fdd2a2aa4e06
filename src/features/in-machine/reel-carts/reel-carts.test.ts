import { expect, test, vi } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { type CartContent, Carts } from '../../../machine/api.ts';
import { reelCartsModule } from './module.ts';
import { cartsOf, cartsStandIn } from './stand-in.ts';

async function openMachine(holderId = 'cartsHolder') {
  const server = new GameServer(cartsStandIn);
  server.change((player) => (cartsOf(player).carts = [1, 0, 3, 0, 0]));
  const game = await startGame([reelCartsModule], server);
  const { session, screen, leaveLobby, say } = game;
  const log: string[] = [];
  session.on(Carts.contentFly, (contents: readonly CartContent[]) => {
    log.push(contents.map(({ reelId, cartContentType }) => `${reelId}:${cartContentType}`).join() || 'nothing');
  });
  screen.add(Object.assign(new SceneNode(screen.game), { id: 'cartsHolder' }));
  leaveLobby();
  session.publish(Carts.opened, { resourceId: 0, gameId: 698, holderId });
  const update = (reels: number[], carts: number[]) => say('carts-updated', { gameId: 698, mode: 'ACTIVE', carts, reels });
  return { ...game, server, log, update, stop: () => session.publish(Carts.reelsStopped) };
}

test('what is in a cart flies once, and only when both the reels have stopped and the server has said so', async () => {
  const { see, log, update, stop } = await openMachine();
  await see('cartContent', 4);
  stop();
  // The stop is only remembered, as no message has come yet.
  expect(log).toEqual([]);
  update([0, 1], [0, 0, 3, 0, 0]);
  expect(log).toEqual(['0:1']); // the second cart is empty
  // Now the message comes first and waits for the stop. Reel 0 was emptied by the first flight, so
  // the published list is empty.
  update([0], [0, 0, 3, 0, 0]);
  stop();
  expect(log).toEqual(['0:1', 'nothing']);
});

test('without their place in the machine there are no carts, and nobody asks for them', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const { server } = await openMachine('elsewhere');
  await expect.poll(() => String(error.mock.lastCall)).toContain("Can't find holder 'elsewhere' for CartsModule in slot '698'");
  expect(server.calls).not.toContain('features/698');
});
