/*
 * Uses lists that leave nothing to chance: from [3, 5], each pick has one candidate left, so 5 and
 * 3 alternate.
 */
import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { generateNonRepeatableInARow } from './mystery.ts';

test.each([
  [0, [1, 2], []],
  [2, [], [undefined, undefined]],
  [3, [4], [4, 4, 4]],
  [3, [4, 4], [4, 4, 4]],
  [4, [3, 5], [5, 3, 5, 3]],
])('a reel of %i out of %j', (count, values, reel) => {
  expect(generateNonRepeatableInARow(new Random(1), count, values)).toEqual(reel);
});
