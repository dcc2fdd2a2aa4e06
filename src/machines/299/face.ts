import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { tallHeight } from '../../../assets/faces/reel-symbols.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const red = ['#ff9a7a', '#d8342c', '#8c1418'] as const;
const white = '#fff4e0';
const wood = ['#ffd890', '#c88a44', '#7a4818'] as const;

/** Its doors are closed. */
const barn = (): Svg =>
  solid(
    [
      { d: 'M22 238V112L70 46L128 20L186 46L234 112V238z', c: red, soft: 6 },
      { d: 'M12 116L62 44L128 12L194 44L244 116L226 126L182 58L128 34L74 58L30 126z', c: ['#ffffff', '#e8dcd0', '#a89888'], seam: 6 },
      { d: box(66, 128, 124, 110, 6), c: ['#f8b08a', '#c02c28', '#6a0c14'], seam: 7 },
    ],
    { line: 13 },
  ) +
  [66, 128]
    .map((x) => path(`M${x + 4} 134L${x + 58} 232M${x + 58} 134L${x + 4} 232`, { stroke: white, 'stroke-width': 8, fill: 'none' }))
    .join('') +
  path('M128 130V238', { stroke: white, 'stroke-width': 7, fill: 'none' });

const crate = (): Svg =>
  solid([{ d: box(18, 58, 220, 168, 12), c: wood, soft: 6 }], { line: 13 }) +
  each(3, (i) => path(box(30, 74 + i * 50, 196, 6, 3), { fill: '#6a3c10', opacity: 0.6 })) +
  each(2, (i) => path(box(40 + i * 160, 60, 16, 164, 4), { fill: '#8a5420' }));

const filled = (): Svg =>
  at(20, -8, 0.44, noto('jack-o-lantern')) +
  at(122, -8, 0.44, noto('ear-of-corn')) +
  at(70, -22, 0.46, noto('tomato')) +
  at(0, 34, 1, crate());

/** It pulls the harvest of a whole reel. */
const longTractor = (): Svg =>
  path(box(6, 6, 244, tallHeight(3) - 12, 40), { fill: lin(['#ffe48a', '#d89a3a', '#8a5420']), stroke: '#fff6c8', 'stroke-width': 10 }) +
  each(5, (i) => path(box(30 + i * 44, 20, 12, tallHeight(3) - 40, 6), { fill: '#7a4818', opacity: 0.35 })) +
  [264, 462]
    .map((y) => at(24, y - 46, 0.42, noto('sheaf-of-rice')) + at(122, y - 46, 0.42, noto('sheaf-of-rice')) + at(24, y, 0.82, crate()))
    .join('') +
  at(8, 14, 0.94, noto('tractor')) +
  label('WILD', 128, 704, 92, { fill: ['#ffffff', '#fff6c8', '#ffd24a'], max: 232 });

const ear = (): Svg => at(0, 0, 0.36, noto('sheaf-of-rice'));

export default [
  {
    machine: 299,
    name: 'Tractor Tuesday',
    level: 35,
    scenery: 'harvest',
    light: 'wheat gold afternoon',
    frame: 'brass',
    symbols: ['tractor', 'sheaf-of-rice', 'tomato', 'potato', 'dog-face'],
    tune: { beatsAMinute: 97, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 299 },
    moreSymbols: {
      bonus: barn,
      tractor: () => at(14, 0, 0.88, noto('tractor')) + label('WILD', 128, 210, 92, { fill: ['#ffffff', '#fff6c8', '#ffd24a'], max: 232 }),
    },
    tallSymbols: { 3: { 'long-tractor': longTractor } },
    pictures: {
      crate: symbolDrawing(146, crate),
      pumpkins: symbolDrawing(146, filled),
      mouse: icon('mouse', 146),
      sun: icon('sun-with-face', 120),
      ear: drawing(92, 92, ear),
    },
    sounds: {
      rooster: effect(1.5, -21, (into) => {
        for (const [at, note, to, length] of [
          [0, 76, 79, 0.14],
          [0.2, 79, 81, 0.14],
          [0.4, 83, 88, 0.3],
          [0.72, 88, 76, 0.6],
        ] as const)
          play(into, { at, note, to, length, wave: 'saw', attack: 0.03, fall: 1, cut: 2600, tremolo: [26, 0.3], level: 0.8 });
      }),
    },
  },
] satisfies Face[];
