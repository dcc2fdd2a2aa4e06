import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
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

/** A piece of film in colour: a sunset by the sea. */
const filmStrip = (): Svg =>
  solid([
    { d: box(10, 44, 236, 168, 16), c: ['#5c5878', '#2c2844', '#100e20'], soft: 7 },
    { d: box(40, 76, 176, 104, 10), c: ['#ffd84a', '#ff7a3c', '#d82a6c'], seam: 5 },
    { d: oval(128, 138, 32), c: ['#fffbd0', '#ffe46a', '#ffb020'], round: true, high: 0 },
    { d: 'M40 140H216V170Q216 180 206 180H50Q40 180 40 170z', c: ['#4ad0f0', '#1c6ad0', '#12388c'], high: 0 },
  ]) + each(7, (i) => path(box(24 + i * 31.5, 53, 18, 15, 4) + box(24 + i * 31.5, 188, 18, 15, 4), { fill: '#f4f0ff' }));

export default [
  {
    machine: 643,
    name: 'Flicker Picture House',
    level: 51,
    scenery: 'stage',
    light: 'black and silver',
    colours: { accent: '#c4ccde', panel: ['#a81c34', '#3c0814'] },
    frame: 'bulbs',
    symbols: ['film-projector', 'clapper-board', 'popcorn', filmStrip, 'glowing-star'],
    tune: { beatsAMinute: 105, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 643 },
    pictures: { clapper: icon('clapper-board', 176), screen: drawing(600, 400, screen, { slice: [130, 60, 130, 60] }) },
  },
] satisfies Face[];
