import { glint, halo } from '../../../assets/draw/light.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A tarot card with a golden edge. */
const card = ([light, full, dark]: readonly [string, string, string], figure: Svg): Svg =>
  solid([{ d: box(42, 10, 172, 236, 20), c: ['#fff3b0', '#e8a83a', '#8a5010'], soft: 4 }], { line: 12 }) +
  path(box(54, 22, 148, 212, 12), { fill: full }) +
  halo(128, 120, 100, light, 0.9) +
  line(box(62, 30, 132, 196, 8), dark, 4) +
  figure;

const gold = { c: ['#fffbd0', '#ffcf3f', '#c8780c'], soft: 4 } as const;
const cards = {
  'card-back': () =>
    card(
      ['#b478f0', '#4a2484', '#e8b84a'],
      solid([{ d: star(128, 128, 8, 62, 26), ...gold }], { line: 8 }) +
        path(oval(128, 128, 17), { fill: '#4a2484' }) +
        path(oval(128, 128, 8), { fill: '#ffffff' }),
    ),
  'card-moon': () =>
    card(
      ['#8ac8ff', '#1c3c90', '#a8d8ff'],
      solid([{ d: 'M150 62A64 64 0 1 0 184 156A52 52 0 1 1 150 62z', c: ['#ffffff', '#d8e8ff', '#88a8d8'], soft: 5 }], { line: 9 }) +
        glint(170, 86, 20) +
        glint(90, 190, 13),
    ),
  'card-sun': () =>
    card(
      ['#ffe46a', '#d8481c', '#ffe9a0'],
      solid(
        [
          { d: star(128, 124, 12, 66, 42), ...gold },
          { d: oval(128, 124, 36), c: ['#fffbd0', '#ffb81e', '#e0780c'], round: true, seam: 5 },
        ],
        { line: 9 },
      ),
    ),
};

export default [
  {
    machine: 648,
    name: 'Parlour Secrets',
    level: 33,
    scenery: 'manor',
    light: 'silver moonlight',
    frame: 'crystal',
    symbols: ['own:crystal-ball', 'old-key', 'candle', 'owl', 'nazar-amulet'],
    tune: { beatsAMinute: 100, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 648 },
    moreSymbols: cards,
  },
] satisfies Face[];
