import { box } from '../../../assets/draw/shapes.ts';
import { each, lin, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

/** A silver screen between red curtains. */
const screen = (): Svg =>
  path(box(0, 0, 600, 400, 24), { fill: '#140a1c' }) +
  path(box(104, 30, 392, 344, 8), { fill: lin(['#f4f6ff', '#c4cce4', '#8c98bc']) }) +
  line(box(104, 30, 392, 344, 8), '#05060f', 8) +
  each(12, (i) =>
    path(box(i < 6 ? i * 19 : 600 - (i - 5) * 19, 8, 21, 388, 8), { fill: lin(['#ff5a6a', '#b80f2c', '#5c0418'], [0, 0, 1, 0]) }),
  ) +
  path(box(0, 0, 600, 30, 12), { fill: lin(['#ffd86a', '#b8640c']) });

export default [
  {
    machine: 643,
    name: 'Flicker Picture House',
    level: 51,
    scenery: 'stage',
    light: 'black and silver',
    colours: { accent: '#e0203c' },
    frame: 'bulbs',
    symbols: ['film-projector', 'clapper-board', 'popcorn', 'film-frames', 'glowing-star'],
    tune: { beatsAMinute: 105, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 643 },
    pictures: { clapper: icon('clapper-board', 176), screen: drawing(600, 400, screen, { slice: [130, 60, 130, 60] }) },
  },
] satisfies Face[];
