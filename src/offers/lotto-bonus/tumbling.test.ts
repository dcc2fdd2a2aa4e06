import { expect, test } from 'vitest';
import { range } from '../../runtime/numbers.ts';
import { Tumbling } from './tumbling.ts';

test('balls that have come to rest lie on each other in the globe, and none within another', () => {
  const globe = new Tumbling(
    range(12).map((i) => [((i % 4) - 1.5) * 105, (Math.floor(i / 4) - 1) * 105]),
    218,
    100,
  );
  for (const isBlowing of [true, false]) {
    globe.isBlowing = isBlowing;
    for (let frame = 0; frame < 300; frame++) globe.tick(16);
  }
  const { balls } = globe;
  const gaps = balls.flatMap((a, i) => balls.slice(i + 1).map((b) => Math.hypot(a.x - b.x, a.y - b.y)));
  expect(Math.min(...gaps)).toBeGreaterThan(90);
});
