/*
 * Runs `wordsWith` on a fake pen with two sets of measurements, and checks the box and the cover
 * that come back.
 */
import { expect, test } from 'vitest';
import { wordsWith } from './words.ts';

// With the width alone, 40.5 rounds up to 41, and the height is the size 30 plus a third of it,
// 40.
test.each([
  {
    why: 'all is known',
    knows: { actualBoundingBoxLeft: 1.5, actualBoundingBoxRight: 38, actualBoundingBoxAscent: 24, actualBoundingBoxDescent: 7 },
    gets: [2, 24, 40, 31],
  },
  { why: 'a phone only knows how wide it is', knows: {}, gets: [0, 30, 41, 40] },
])('a word in the device’s own font gets room for all its letters: $why', ({ knows, gets }) => {
  const pen = { measureText: () => ({ width: 40.5, ...knows }), fillText() {} } as unknown as CanvasRenderingContext2D;
  const write = wordsWith({} as HTMLCanvasElement, pen, (width, height) => new Uint8Array(width * height * 4).fill(255));
  const { left, top, width, height, cover } = write('王小明', 30);
  expect([[left, top, width, height], cover.length, cover[0]]).toEqual([gets, width * height, 1]);
});
