/*
 * Checks the clock of a game: what runs in a frame and in which order, what a failure stops, and
 * when animations rest. The tests call `frame` by hand, so the milliseconds are exact, and compare
 * what the callbacks have logged.
 */
import { expect, test } from 'vitest';
import { SceneNode } from '../nodes/node.ts';
import { Game } from './game.ts';

test('in a frame, one who fails stops nobody else', () => {
  const game = new Game();
  const log: string[] = [];
  const fail = () => {
    throw new Error('broken');
  };
  class Broken extends SceneNode {
    override paint = fail;
  }
  game.framePulse.add(fail);
  game.framePulse.add((ms) => log.push(`pulse ${ms}`));
  game.nextFrame(fail);
  game.nextFrame(() => log.push('next frame'));
  game.screen.animate(fail);
  // `push` answers the new length, never below 0, so this is false and the animation goes on.
  game.screen.animate((ms) => log.push(`animation ${ms}`) < 0);
  game.beforeDraw(fail);
  game.beforeDraw(() => log.push('before drawing'));
  game.screen.add(new Broken(game));
  game.framePulse.timeScale = 0.5;
  game.frame(16);
  game.frame(16);
  expect(log).toEqual(['pulse 8', 'next frame', 'animation 8', 'before drawing', 'pulse 8', 'animation 8']);
});

test('a call that asks for the next frame again comes once in each', () => {
  const game = new Game();
  let calls = 0;
  const again = () => {
    calls++;
    // A frame empties its list before calling, so this waits for the next one: 1 call by hand and
    // 3 by frames.
    game.nextFrame(again);
  };
  again();
  for (let i = 0; i < 3; i++) game.frame(16);
  expect(calls).toBe(4);
});

test('animations follow the time of their node, and rest while it is away', () => {
  const game = new Game();
  const group = new SceneNode(game);
  const node = new SceneNode(game);
  const times: number[] = [];
  node.animate((ms) => times.push(ms) === 4);
  const frame = (change: () => void) => {
    change();
    game.frame(10);
  };
  frame(() => group.add(node));
  frame(() => game.screen.add(group));
  frame(() => (group.timeScale = 0.5));
  frame(() => (node.timeScale = 3));
  frame(() => (group.active = false));
  frame(() => (node.visible = false));
  frame(() => (group.active = true));
  frame(() => {});
  // Nothing off the screen, then 10, 10 × 0.5 = 5 and 5 × 3 = 15. The resting group gives none; a
  // hidden node still moves, so 15 again, and that fourth tick ends it.
  expect(times).toEqual([10, 5, 15, 15]);
});

test('a call for the next frame can be taken back, and nothing runs in a game that has ended', () => {
  const game = new Game();
  const log: string[] = [];
  const node = new SceneNode(game);
  game.screen.add(node);
  node.life.own(() => void log.push('node ends'));
  game.framePulse.add(() => void log.push('frame'));
  game.nextFrame(() => log.push('taken back')).dispose();
  game.frame(16);
  game.terminate();
  game.frame(16);
  expect([log, game.gameState]).toEqual([['frame', 'node ends'], 'Terminated']);
});
