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
  const run = async (ms: number) => {
    for (; ms > 0; ms -= 20) await new Promise((done) => setImmediate(done, game.frame(20)));
  };
  void goIn(session, { gameId: 7, name: 'Seven', facts: {} } as GameModel);
  await run(500);
  expect(shown()).toEqual([false, false]);
  session.publish(Machines.preloader, { machine: 7, scene: 'game7/loading/scene.object' });
  await run(500);
  expect(shown()).toEqual([true, true]);
  session.publish(Machines.ready, { machine: 7 });
  await expect.poll(() => run(100).then(shown)).toEqual([false, undefined]);
});

test('the player gets into the machine, too, when the scene for the way there is missing', async () => {
  const { session } = await startGame([], new GameServer());
  session.report = () => {};
  session.scope.add(provide(IUIFactory, () => ({ create: () => Promise.reject(new Error('offline')) })));
  await expect(goIn(session, { gameId: 7, name: 'Seven', facts: {} } as GameModel)).resolves.toBeUndefined();
});
