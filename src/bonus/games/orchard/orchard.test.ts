import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { itemsToWedgeIdMap, startGameWheelWedges } from './model.ts';
import { orchard } from './stand-in.ts';

test('the runner stops at the fruit that the wheel shows, or at the top of its ladder, until the wheel shows a flag', () => {
  const random = new Random(5);
  for (let games = 0; games < 40; games++) {
    const run = orchard.begin(random);
    while (!orchard.prize(run)) {
      const before = run.stops.length;
      orchard.play(run, 0, random);
      const reached = run.slid >= 0 ? run.slid : run.stops.at(-1)!;
      expect(run.stops.length - before).toBe(run.isOver ? 0 : 1);
      expect(run.isOver ? startGameWheelWedges : [itemsToWedgeIdMap[reached]]).toContain(run.sector);
    }
    expect(run.stops).toEqual([...run.stops].toSorted((a, b) => a - b));
  }
});
