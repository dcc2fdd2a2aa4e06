/*
 * Applies matrices from `matrixOf` and `compose` to one orange, and compares the colours to the
 * hundredth.
 */
import { expect, test } from 'vitest';
import { compose, type Effect, matrixOf } from './effect.ts';

const orange = [1, 0.5, 0];
const apply = (matrix: readonly number[]) =>
  [0, 4, 8].map((row) => {
    // The sum starts from the row's fourth number, which is added whatever the colour.
    const sum = orange.reduce((sum, part, i) => sum + part * matrix[row + i]!, matrix[row + 3]!);
    return Math.round(sum * 100) / 100;
  });

// Without saturation each part becomes 0.213 + 0.715 * 0.5 = 0.5705, so 0.57.
test.each<{ effect: Effect; color: number[]; why: string }>([
  { effect: {}, color: orange, why: 'nothing changes' },
  { effect: { saturation: 0 }, color: [0.57, 0.57, 0.57], why: 'grey, and as bright as it was' },
  { effect: { brightness: 0.5 }, color: [0.5, 0.25, 0], why: 'half as bright' },
  { effect: { contrast: 0 }, color: [0.5, 0.5, 0.5], why: 'everything is the same grey' },
  { effect: { hue: 360 }, color: orange, why: 'once round the rainbow' },
  { effect: { brightness: 0, add: [0.2, 0, 1] }, color: [0.2, 0, 1], why: 'what is added comes last' },
])('$effect makes orange $color: $why', ({ effect, color }) => {
  // Adding 0 turns -0 into 0, which `toEqual` tells apart.
  expect(apply(matrixOf(effect)).map((part) => part + 0)).toEqual(color);
});

// The other way round, the brightness of 0 would wipe out the added blue.
test('an effect within another comes first', () => {
  expect(apply(compose(matrixOf({ add: [0, 0, 1] }), matrixOf({ brightness: 0 })))).toEqual([0, 0, 1]);
});
