import { expect, test } from 'vitest';
import { gatherStandIns } from '../../../local/server/gather.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { heldBonusGames } from '../games.server.ts';
import scenes from './lighthouse.scene.ts';
import { externalMinigameModule } from './module.ts';
import { ExternalMinigameQueue } from './queue.ts';
import { createGame } from './stand-in.ts';

test('games are shown in turn, each once, and after the session has ended no further one', async () => {
  const shown: string[] = [];
  const queue = new ExternalMinigameQueue(async (gameId) => {
    shown.push(gameId);
    if (gameId === 'a') for (const id of ['a', 'b', 'c', 'b', 'd']) void queue.enqueueGame(id);
    return gameId !== 'c';
  });
  await queue.enqueueGame('a');
  expect(shown).toEqual(['a', 'b', 'c']);
});

test('the light finds a prize, which the server pays once, also when the page closes before it is collected', async () => {
  const routes = await gatherStandIns();
  const server = new GameServer(Object.fromEntries(routes.map((route) => [`${route.http} ${route.base}/${route.path}`, route])));
  server.change(createGame);
  const items = () => server.change((player) => JSON.stringify([player.coins, player.kept.get('inventory')]));
  const first = await startGame([externalMinigameModule], server, scenes);
  const before = items();
  await first.tap('btn_spin');
  await first.tap('btn_stop');
  await first.see('btn_collect');
  const paid = items();
  first.session.end();

  const second = await startGame([externalMinigameModule], server, scenes);
  await second.tap('btn_collect');
  await expect.poll(() => server.change((player) => heldBonusGames(player).length)).toBe(0);
  expect([paid === before, items()]).toEqual([false, paid]);
});
