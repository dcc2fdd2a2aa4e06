import { random } from '../../../assets/draw/random.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { loop, play } from '../../../assets/sounds/track.ts';

const puff = ['#ffffff', '#fff2c8', '#e8b860'];
/** One grain that has popped. */
const popcorn = (): Svg =>
  solid([
    ...[
      [78, 104, 50],
      [138, 74, 56],
      [194, 122, 46],
      [166, 184, 50],
      [88, 180, 54],
      [128, 130, 52],
    ].map(([x, y, r]) => ({ d: oval(x!, y!, r!), c: puff, seam: 0, soft: 12 })),
    ...[
      [112, 158, 16],
      [158, 128, 12],
    ].map(([x, y, r]) => ({ d: oval(x!, y!, r!, r! / 2), c: ['#e8a030', '#a8641c'], high: 0, seam: 0 })),
  ]);

export default [
  {
    machine: 467,
    name: 'Kettle Corn Corner',
    level: 24,
    scenery: 'fair',
    light: 'caramel evening',
    frame: 'bulbs',
    symbols: ['popcorn', 'ferris-wheel', 'hot-dog', 'balloon', 'admission-tickets'],
    tune: { beatsAMinute: 122, root: 60, scale: 'major', lead: 'pluck', beat: 'hand', seed: 467 },
    moreSymbols: { cob: 'ear-of-corn', popper: 'party-popper' },
    pictures: { popcorn: symbolDrawing(84, popcorn) },
    sounds: {
      'popping-loop': loop(1.2, -20, (into) => {
        const next = random(467);
        for (let at = 0; at < 1.1; at += 0.03 + 0.07 * next())
          play(into, { at, note: 74 + 16 * next(), to: 52, length: 0.07, fall: 8, pan: 1.2 * next() - 0.6, level: 0.4 + 0.6 * next() });
      }),
    },
  },
] satisfies Face[];
