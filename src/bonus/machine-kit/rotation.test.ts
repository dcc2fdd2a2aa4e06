import { expect, test } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { blankGame } from '../../framework/testkit.ts';
import { start } from '../../runtime/steps.ts';
import { rotate } from './rotation.ts';

test.each([
  [0, false, 0],
  [3, false, 225],
  [3, true, 135],
])('sector %i of eight stops under the pointer (needle: %s), and each peg is heard', (to, isNeedle, angle) => {
  const game = blankGame();
  const heard: string[] = [];
  Object.assign(game.sounds, { play: (name: string) => heard.push(name) });
  const [wheel, pointer] = [new SceneNode(game), new SceneNode(game)];
  const turning = start(rotate(wheel, pointer, { sectors: 8, to, turns: 2, isNeedle, tick: 'tick' }), {
    report: (error) => {
      throw error;
    },
  });
  let frames = 0;
  while (turning.tick(16) === false) frames++;
  expect([wheel.angle, pointer.angle]).toEqual([angle, 0]);
  expect(frames * 16).toBeGreaterThan(5000);
  expect(heard.length).toBeGreaterThan(15);
});
