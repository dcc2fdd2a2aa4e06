/*
 * Checks the coverage that `shapeOf` computes, on a frame small enough to work out by hand, at
 * full and at half scale.
 */
import { expect, test } from 'vitest';
import { LINE, MOVE } from './font-outlines.ts';
import { shapeOf } from './shape.ts';

/** A frame of 4 by 4 units with a hole of 2 by 2 in its middle, standing on the line. */
const frame = [MOVE, 0, -4, LINE, 4, 0, LINE, 0, 4, LINE, -4, 0, MOVE, 1, -1, LINE, 2, 0, LINE, 0, -2, LINE, -2, 0];

/**
 * `cover` has one number more than its pixels; the broken length is rounded down, which drops it.
 */
const rows = (numbers: Float32Array, width: number) =>
  Array.from({ length: numbers.length / width }, (_, y) =>
    [...numbers.subarray(y * width, (y + 1) * width)].map((part) => +part.toFixed(2)),
  );

test('a letter covers whole pixels, parts of pixels, and leaves its holes free', () => {
  // The hole runs round the other way than the outside, so the two cancel within it.
  const exact = shapeOf({ advance: 5, path: frame }, 1, 0, 0);
  expect(rows(exact.cover, exact.width)).toEqual([
    [0, 0, 0, 0, 0, 0],
    [0, 1, 1, 1, 1, 0],
    [0, 1, 0, 0, 1, 0],
    [0, 1, 0, 0, 1, 0],
    [0, 1, 1, 1, 1, 0],
    [0, 0, 0, 0, 0, 0],
  ]);
  // Now the hole is one pixel wide and takes a quarter of each of the four pixels: 0.75 remains.
  const half = shapeOf({ advance: 5, path: frame }, 0.5, 0, 0);
  expect(rows(half.cover, half.width)).toEqual([
    [0, 0, 0, 0],
    [0, 0.75, 0.75, 0],
    [0, 0.75, 0.75, 0],
    [0, 0, 0, 0],
  ]);
});
