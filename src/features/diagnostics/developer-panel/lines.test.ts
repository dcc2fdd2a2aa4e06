import { expect, test } from 'vitest';
import { deferredResultsLine, displayLine, frameRateLine, leaksLine, memoryLine, MovingAverage } from './lines.ts';

test('an average forgets what is older than its samples', () => {
  const average = new MovingAverage(60);
  for (let i = 0; i < 61; i++) average.push(1);
  average.push(61);
  expect(average.average).toBeCloseTo(2);
});

const megabyte = 2 ** 20;
test.each([
  [memoryLine(900 * megabyte, 1000 * megabyte, 94.4 * megabyte, 7, 3 * megabyte), 'Memory: 900Mb (T: 94 (7) | V: 3) / 1000 Mb', 'critical'],
  [memoryLine(800 * megabyte, 1000 * megabyte, 0, 0, 0), 'Memory: 800Mb (T: 0 (0) | V: 0) / 1000 Mb', 'info'],
  [frameRateLine(24), '___________________FPS: 24', 'info'],
  [frameRateLine(23), '___________________FPS: 23', 'critical'],
  [deferredResultsLine(10), 'Deferred results: 10', 'info'],
  [deferredResultsLine(11), 'Deferred results: 11', 'warning'],
  [leaksLine(101), 'Leaks: 101 refs', 'critical'],
])('%o', (line, text, colour) => expect(line).toEqual({ text, colour }));

test('the display is told by its shape, its pixels and its units', () =>
  expect(displayLine(1280, 720, 1.5).text).toBe('Size(@1.777) Mode(1920x1080@1.777) Coord(0, 0, 1280, 720)'));
