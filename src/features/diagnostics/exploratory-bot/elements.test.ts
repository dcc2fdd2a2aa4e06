import { expect, test } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { blankGame } from '../../../framework/testkit.ts';
import { isClickable, isVisibleInRect, unvisited } from './elements.ts';

const box = { x: 10, y: 20, width: 30, height: 40 };

test.each([
  ['the same at its old place', { id: 'spinBtn', boundingRect: box }, false],
  ['the same at another place', { id: 'spinBtn', boundingRect: { ...box, x: 11 } }, true],
  ['another at that place', { id: 'storeBtn', boundingRect: box }, true],
  ['one without a place', { id: 'nowhere', boundingRect: undefined }, false],
])('%s: %o', (_, element, isNew) => {
  const history = [
    { id: 'spinBtn', boundingRect: { ...box } },
    { id: 'nowhere', boundingRect: undefined },
  ];
  expect(unvisited(history)(element)).toBe(isNew);
});

test('only what somebody waits for can be touched, and only where nothing around it is switched off', () => {
  const game = blankGame();
  const [around, node] = [new SceneNode(game), new SceneNode(game)];
  game.screen.add(around);
  around.add(node);
  node.place(0, 0, 50, 50);
  const was = isClickable(node);
  node.tapped.add(() => {});
  const isNow = isClickable(node);
  around.enabled = false;
  expect([was, isNow, isClickable(node)]).toEqual([false, true, false]);
});

test.each([
  [{ x: 0, y: 0, width: 100, height: 100 }, true],
  [{ x: 60, y: 0, width: 100, height: 100 }, false],
])('a node of 50 by 50 lies in %o: %s', (rectangle, isIn) => {
  const game = blankGame();
  const node = new SceneNode(game);
  game.screen.add(node);
  Object.assign(node, { pivotX: 0, pivotY: 0 }).place(0, 0, 50, 50);
  expect([isVisibleInRect(node, rectangle), isVisibleInRect(Object.assign(new SceneNode(game), { width: 0 }), rectangle)]).toEqual([
    isIn,
    false,
  ]);
});
