import { art, drawing } from '../../../assets/package.ts';
import { bell, brass, hat, run, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { clearing, facade, rope, slab, steps } from './temple.art.ts';

export default art('TempleTrail', {
  pictures: {
    facade: drawing(1000, 600, facade, { over: 8 }),
    steps: drawing(1010, 80, steps, { over: 8 }),
    clearing: drawing(1560, 260, clearing, { over: 0, maxScale: 1 }),
    slab: drawing(204, 358, slab),
    rope: drawing(60, 150, rope),
  },
  sounds: {
    opens: effect(1.3, -16, (into) => {
      run(into, [64, 62, 65, 63, 66], 0.16, thump, { length: 0.2 });
      run(into, [90, 92, 88, 91], 0.18, hat, { length: 0.14, band: 1800 });
      run(into, [60, 64, 67, 72], 0.07, brass, { at: 0.8 });
      bell(into, { note: 84, at: 1 });
    }),
  },
});
