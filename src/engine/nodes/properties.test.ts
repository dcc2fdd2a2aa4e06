/*
 * Writes properties by their registered names and checks the effect, first on what another name
 * reads, then on whether a render target must be drawn again.
 */
import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import { SceneNode } from './node.ts';
import { getPropertyHolder } from './properties.ts';
import { RenderTargetNode } from './render-target.ts';
import type { Value } from './values.ts';

// Red is the lowest byte of a colour and alpha the highest. For `Bounds`, the origin is half the
// size, not the negated corner, which would be 5 and 5.
test.each<[string, Value, string, Value]>([
  ['ColorA', 127.9, 'ColorA', 127],
  ['ColorG', 300, 'Color', 0xffffffff],
  ['ColorR', 0, 'Color', 0xffffff00],
  ['Color', 0x80112233, 'ColorA', 0x80],
  ['Position', { x: 3, y: 4 }, 'PositionY', 4],
  ['Bounds', { x: -5, y: -5, width: 10, height: 20 }, 'Origin', { x: 5, y: 10 }],
  ['Tags', 'wild, sticky', 'Tags', 'wild,sticky'],
])('after "%s" is set to %j, "%s" is %j', (name, value, other, seen) => {
  const node = new SceneNode(new Game());
  getPropertyHolder(node, name)!.set(node, value);
  expect(getPropertyHolder(node, other)!.get(node)).toEqual(seen);
});

test.each<[Partial<RenderTargetNode>, string, Value, boolean]>([
  [{}, 'ClearColor', 0xff0000ff, true],
  [{ mode: 'once' }, 'ClearColor', 0xff0000ff, false],
  [{ keeps: true }, 'ClearColor', 0xff0000ff, false],
  [{ mode: 'once' }, 'Mode', 0, true],
  [{ keeps: true }, 'ClearMode', 0, true],
])('a target with %j whose "%s" is set to %j is drawn again: %s', (before, name, value, isDrawn) => {
  // `isInvalid` is cleared after `before` is applied, so that only the write under test can set
  // it.
  const target = Object.assign(new RenderTargetNode(new Game()), before, { isInvalid: false });
  getPropertyHolder(target, name)!.set(target, value);
  expect(target.isInvalid).toBe(isDrawn);
});
