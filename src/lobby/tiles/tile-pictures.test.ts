import { expect, test } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { tilePictures } from './tile-pictures.ts';

const settled = () => new Promise(setImmediate);

test('tiles that have left the screen are freed but for the last few, and those that are shown again stay', async () => {
  const { session } = await startGame([], new GameServer());
  const log: string[] = [];
  Object.assign(session.get(Game).content, {
    packageOf: (id: string) => id,
    open: async (id: string) => (log.push(`load ${id}`), { dispose() {} }),
    drop: (id: string) => log.push(`free ${id}`),
  });
  const show = (machines: readonly number[]) => {
    const screen = session.child();
    for (const machine of machines) session.get(tilePictures).hold(screen, machine, () => {});
    return screen;
  };
  const [first, others] = [show([1]), show([2, 3, 4, 5, 6, 7, 8, 9])];
  await settled();
  log.length = 0;

  first.end();
  others.end();
  show([2, 3, 10]);
  await settled();

  expect(log).toEqual(['load tiles/10', 'free tiles/1']);
});
