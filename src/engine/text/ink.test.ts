/*
 * Draws a square of four pixels and reads the middle row of its lowest picture, the outline.
 */
import { expect, test } from 'vitest';
import { LINE, MOVE } from './font-outlines.ts';
import { Ink } from './ink.ts';
import { shapeOf } from './shape.ts';

test.each([
  { isHollow: false, row: '.########.' },
  { isHollow: true, row: '.##....##.' },
])('an outline around a square, hollow $isHollow, is $row', ({ isHollow, row }) => {
  // A width of 1 at size 4 reaches 4 / 2 = 2 pixels outwards: 2 + 4 + 2 are filled, or without the
  // square 2 and 2.
  const ink = new Ink({ font: [], size: 4, face: '#fff', outline: { color: '#fff', width: 1, isHollow } }, 4, 4);
  const square = { advance: 4, path: [MOVE, 0, 0, LINE, 4, 0, LINE, 0, 4, LINE, -4, 0] };
  const { width, height, pixels } = ink.draw(shapeOf(square, 1, ink.reach, 0), 4)[0]!;
  const middle = Array.from({ length: width }, (_, x) => (pixels[((height / 2) * width + x) * 4 + 3]! > 127 ? '#' : '.'));
  expect(middle.join('')).toBe(row);
});
