import { expect, test } from 'vitest';
import { frameRateLine, memoryLine, MovingAverage } from './lines.ts';

test('an average forgets what is older than its samples', () => {
  const average = new MovingAverage(60);
  for (let i = 0; i < 61; i++) average.push(1);
  average.push(61);
  expect(average.average).toBeCloseTo(2);
});

const megabyte = 2 ** 20;
test.each([
  [memoryLine(900 * megabyte, 1000 * megabyte, 94.4 * megabyte, 7), 'Memory: 900Mb (T: 94 (7)) / 1000 Mb', 'critical'],
  [memoryLine(800 * megabyte, 1000 * megabyte, 0, 0), 'Memory: 800Mb (T: 0 (0)) / 1000 Mb', 'info'],
  [frameRateLine(24), '___________________FPS: 24', 'info'],
  [frameRateLine(23), '___________________FPS: 23', 'critical'],
])('%o', (line, text, colour) => expect(line).toEqual({ text, colour }));
