import { expect, test } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import { container, scene, text } from '../../engine/scenes/source.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { IUIFactory } from '../../framework/views/view.ts';
import { Machines } from '../../machine/api.ts';
import { provideScenes } from '../../machine/view/testkit.ts';
import { provide } from '../../runtime/inject.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { goIn } from './opening.ts';

test('a machine with a scene of its own for the way there shows it in place of its heroes, until it is ready', async () => {
  const { session } = await startGame([], new GameServer());
  const game = session.get(Game);
  provideScenes(game, [scene('game7/loading/scene.object', container({}, text('', 'title', { id: 'ownTxt' })))]);
  const shown = () => [game.screen.find('ownTxt') !== undefined, game.screen.find('picture')?.hidden];
  const soon = () =>
    expect.poll(async () => {
      for (let frame = 0; frame < 5; frame++) await new Promise((done) => setImmediate(done, game.frame(20)));
      return shown();
    });
  void goIn(session, { gameId: 7, name: 'Seven', facts: {} } as GameModel);
  await soon().toEqual([false, false]);
  session.publish(Machines.preloader, { machine: 7, scene: 'game7/loading/scene.object' });
  await soon().toEqual([true, true]);
  session.publish(Machines.ready, { machine: 7 });
  await soon().toEqual([false, undefined]);
});

test('the player gets into the machine, too, when the scene for the way there is missing', async () => {
  const { session } = await startGame([], new GameServer());
  session.report = () => {};
  session.scope.add(provide(IUIFactory, () => ({ create: () => Promise.reject(new Error('offline')) })));
  await expect(goIn(session, { gameId: 7, name: 'Seven', facts: {} } as GameModel)).resolves.toBeUndefined();
});
