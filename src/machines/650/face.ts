import { halo } from '../../../assets/draw/light.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, group, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

const leaf = 'M0 0C6 -13 22 -14 30 -2C20 8 7 9 0 0z';
/** Leaves grow at the corners of a frame of 96. */
const garland = (): Svg =>
  line(box(6, 6, 84, 84, 20), '#0c5a3a', 11) +
  line(box(6, 6, 84, 84, 20), '#7af08a', 6) +
  each(4, (corner) =>
    group(
      { transform: `rotate(${corner * 90} 48 48) translate(11 11)` },
      solid(
        [10, 62, 118].map((turn) => ({
          d: leaf,
          c: ['#d8ff8a', '#4cc83a', '#0e7a38'] as const,
          transform: `rotate(${turn - 20}) scale(0.8)`,
          soft: 2,
        })),
        { line: 5, drop: false },
      ),
    ),
  );

export default [
  {
    machine: 650,
    name: 'Dodo Holiday',
    level: 78,
    scenery: 'volcano',
    light: 'turquoise noon',
    frame: 'vine',
    symbols: ['dodo', 'mango', 'egg', 'luggage', 'palm-tree'],
    tune: { beatsAMinute: 114, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 650 },
    pictures: {
      garland: drawing(96, 96, garland, { slice: [44, 44, 44, 44], over: 14 }),
      vine: drawing(64, 24, () => halo(32, 12, 32, '#b8ff6a', 1, 12), { slice: [30, 0, 30, 0] }),
      beach: icon('umbrella-on-ground', 200),
      jungle: icon('tent', 200),
      volcano: icon('volcano', 200),
    },
  },
] satisfies Face[];
