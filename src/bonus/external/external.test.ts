import { expect, test } from 'vitest';
import { gatherStandIns } from '../../../local/server/gather.ts';
import { GameServer, isStranger, startGame } from '../../framework/testkit.ts';
import { Granted, hears } from '../../stand-in/events.ts';
import { heldBonusGames } from '../games.stand-in.ts';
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

// A prize with the number 0 that isn't told looks as if the light had yet to turn: then it turns once more.
test.skipIf(isStranger('zeroless'))(
  'the light finds a prize, which the server pays once, also when the page closes before it is collected',
  async () => {
    const routes = await gatherStandIns();
    const server = new GameServer(Object.fromEntries(routes.map((route) => [`${route.http} ${route.base}/${route.path}`, route])));
    server.change(createGame);
    let granted = 0;
    hears(Granted, () => granted++);
    const first = await startGame([externalMinigameModule], server, scenes);
    expect(granted).toBe(0);
    await first.tap('btn_spin');
    await first.tap('btn_stop');
    await first.see('btn_collect');
    const paid = granted;
    first.session.end();

    const second = await startGame([externalMinigameModule], server, scenes);
    await second.tap('btn_collect');
    await expect.poll(() => server.change((player) => heldBonusGames(player).length)).toBe(0);
    expect(paid).toBeGreaterThan(0);
    expect(granted).toBe(paid);
  },
);
