import { beforeAll, expect, test, vi } from 'vitest';
import { Game } from './engine/game/game.ts';
import { SceneNode } from './engine/nodes/node.ts';
import { GameServer, startGame } from './framework/testkit.ts';
import { popups } from './framework/view.ts';

const modules = import.meta.glob([
  './{framework,shell,lobby,machine,bonus,store,machines,minigames,offers,features}/**/*.ts',
  '!./**/*.{test,scene}.ts',
  '!./**/{testkit,stand-in,server}.ts',
  '!./machine/server/**',
]);
beforeAll(() => Promise.all(Object.values(modules).map((load) => load())), 60_000);

test('no popup leaves anything behind', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, back } = await startGame([], new GameServer());
  const game = session.get(Game);
  const left = () => ({
    nodes: game.screen.all(SceneNode).length,
    listeners: [game.framePulse, game.touches.began, game.touches.ended, game.resized].filter(({ used }) => used).length,
  });
  const before = left();
  const leaks: string[] = [];
  for (const popup of popups) {
    let isOver = false;
    void session
      .show(popup, popup.example)
      .catch(() => {})
      .then(() => (isOver = true));
    while (!isOver) await back();
    if (JSON.stringify(left()) !== JSON.stringify(before)) leaks.push(`${popup.path}: ${JSON.stringify(left())}`);
  }
  expect([leaks, popups.length > 3]).toEqual([[], true]);
});
