import { expect, test } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Collections } from '../../../machine/api.ts';
import { collectionsModule } from './module.ts';
import { collectionsStandIn } from './stand-in.ts';

test('what a spin has found shows when the reels stop, and a full set gives way to the next', async () => {
  const server = new GameServer(collectionsStandIn);
  server.change((player) => (player.level = 12));
  const { session, screen, leaveLobby, see } = await startGame([collectionsModule], server);
  screen.add(Object.assign(new SceneNode(screen.game), { id: 'place' }));
  const log: string[] = [];
  session.on(Collections.finished, (value) => log.push(value));
  leaveLobby();
  session.publish(Collections.opened, { collectionsId: 698, holderId: 'place', pictureOf: () => '' });
  const states = async () => Promise.all([0, 1, 2, 3].map(async (row) => (await see('collectionItem', row)).state));
  expect(await states()).toEqual(['missing', 'missing', 'missing', 'missing']);
  // Three 4s meet the first set's need of three, two 6s do not, so only the second item may turn
  // new.
  server.spin({ machine: 698, icons: [4, 4, 4, 6, 6] });
  await session.delay(0);
  // Without this signal the panel would keep showing the old state.
  session.publish(Collections.startAnimation, 'one');
  await expect.poll(states).toEqual(['missing', 'isNew', 'missing', 'missing']);
  const before = server.change((player) => player.coins);
  // Adds 2, 6 and 8 to the 4 found before, which fills the set; its coins are granted during the
  // spin.
  server.spin({ machine: 698, icons: [2, 2, 2, 6, 6, 6, 8, 8, 8] });
  expect(server.change((player) => player.coins)).toBeGreaterThan(before);
  await expect.poll(() => log).toEqual(['one']);
});
