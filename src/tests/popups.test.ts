import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { Game } from '../engine/game/game.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import { GenericPopup } from '../framework/popups/generic.ts';
import { popups } from '../framework/popups/popup.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { placeholderScene } from '../framework/views/placeholder-scene.ts';
import { IUIFactory } from '../framework/views/view.ts';
import { provide } from '../runtime/inject.ts';
import { loadClient } from './testkit.ts';

/** Bytes in use when everything that can go has gone. */
function used(): number {
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
  return process.memoryUsage().heapUsed;
}

test('a thousand rounds leave memory where it was', async () => {
  const { session, back } = await startGame([], new GameServer());
  const rounds = async (count: number) => {
    for (let i = 0; i < count; i++) {
      let isOver = false;
      void session.show(GenericPopup, GenericPopup.example!).then(() => (isOver = true));
      while (!isOver) await back();
    }
    return used();
  };
  const before = await rounds(500);
  const perRound = ((await rounds(1000)) - before) / 1000;
  expect(perRound).toBeLessThan(1000); // a single node left behind would be more
});

test('no popup leaves anything behind', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  await loadClient();
  const { session, back } = await startGame([], new GameServer());
  const game = session.get(Game);
  session.scope.add(provide(IUIFactory, () => ({ create: async (view) => placeholderScene(game, view) }))); // there are hundreds
  const left = () => ({
    nodes: game.screen.all(SceneNode).length,
    listeners: [game.framePulse, game.touches.began, game.touches.ended, game.resized].filter(({ used }) => used).length,
    timers: process.getActiveResourcesInfo().filter((kind) => kind === 'Timeout').length,
  });
  const showOnce = async (popup: (typeof popups)[number]) => {
    let isOver = false;
    void session
      .show(popup, popup.example)
      .catch(() => {})
      .then(() => (isOver = true));
    while (!isOver) await back();
    return JSON.stringify(left());
  };
  let before = JSON.stringify(left());
  const leaks: string[] = [];
  for (const popup of popups) {
    const after = await showOnce(popup);
    if (after === before) continue;
    // The first time the session may begin to keep something, such as a value that it asks for again later.
    before = await showOnce(popup);
    if (after !== before) leaks.push(`${popup.path}: ${after}, then ${before}`);
  }
  expect([leaks, popups.length > 3]).toEqual([[], true]);
});
