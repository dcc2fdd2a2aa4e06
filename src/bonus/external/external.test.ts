import { expect, onTestFinished, test, vi } from 'vitest';
import { gatherStandIns } from '../../../local/server/gather.ts';
import { startModule } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { GameServer, isStranger, startGame } from '../../framework/testkit.ts';
import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { provide } from '../../runtime/inject.ts';
import { Refused } from '../../runtime/server.ts';
import { wallet } from '../../runtime/wallet.ts';
import { Granted, hears } from '../../stand-in/events.ts';
import { BonusGameServer } from '../api.ts';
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

async function serverWithGame(): Promise<GameServer> {
  const routes = await gatherStandIns();
  const server = new GameServer(Object.fromEntries(routes.map((route) => [`${route.http} ${route.base}/${route.path}`, route])));
  server.change(createGame);
  return server;
}

test('a game whose pictures take long leaves the lobby to the player, and opens when they have come', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const server = await serverWithGame();
  const { session, see, tap, settle, tappable } = await startGame([], server, scenes);
  let come = (_: boolean) => {};
  const pictures = new Promise<boolean>((done) => (come = done));
  const request = vi.fn<() => Promise<boolean>>(() => pictures);
  session.scope.add(provide(IRemoteAssetsHandler, () => ({ request })));
  await startModule(session, externalMinigameModule);
  await expect.poll(() => request.mock.calls.length).toBeGreaterThan(0);
  await vi.advanceTimersByTimeAsync(15_000);
  await settle();
  expect(tappable()).toEqual([]);

  // They come while the player buys coins, and reads so.
  void session.show(GenericPopup, { title: '', buttons: ['OK'] });
  await see('leftBtn');
  come(true);
  await expect.poll(() => server.calls).toContain(BonusGameServer.preview.path);
  await settle();
  const purse = session.get(wallet);
  const balance = purse.status.balance + 500;
  purse.hear({ ...purse.status, balance, changes: purse.status.changes + 1 });
  expect(purse.shown).toBe(balance);
  await tap('leftBtn');
  await tap('btn_spin');
});

test('a game that another device has played meanwhile stays away, and the player reads of no failure', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = await serverWithGame();
  server.answer(BonusGameServer.preview.path, () => Promise.reject(new Refused('preview', 404, 404)));
  const { settle, tappable } = await startGame([externalMinigameModule], server, scenes);
  await expect.poll(() => server.calls).toContain(BonusGameServer.preview.path);
  await settle();
  expect(tappable()).toEqual([]);
});

// A prize with the number 0 that isn't told looks as if the light had yet to turn: then it turns once more.
test.skipIf(isStranger('zeroless'))(
  'the light finds a prize, which the server pays once, also when the page closes before it is collected',
  async () => {
    const server = await serverWithGame();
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
