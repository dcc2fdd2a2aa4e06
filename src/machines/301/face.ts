import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

type Tones = readonly [light: string, full: string, dark: string];
const parchment: Tones = ['#9a78c8', '#6a48a0', '#3c2470'];
const rose: Tones = ['#ff9ac0', '#e0487c', '#8a1848'];

const paper = (tones: Tones) => (): Svg =>
  solid([{ d: box(6, 6, 548, 408, 22), c: tones, soft: 8 }], { line: 12 }) +
  line(box(24, 24, 512, 372, 14), '#ffe9b0', 5, { 'stroke-dasharray': '14 9', opacity: 0.8 }) +
  each(4, (i) =>
    path(`M${i % 2 ? 516 : 44} ${i < 2 ? 44 : 376}q${i % 2 ? -16 : 16} ${i < 2 ? 4 : -4} ${i % 2 ? -18 : 18} ${i < 2 ? 20 : -20}`, {
      stroke: '#ffe9b0',
      'stroke-width': 5,
      fill: 'none',
    }),
  );

const envelope = (tones: Tones) => (): Svg =>
  solid(
    [
      { d: box(8, 8, 584, 284, 20), c: ['#fff8ec', '#f0dcc0', '#c8a888'], soft: 7 },
      { d: 'M14 284L300 120L586 284Q580 292 566 292H34Q20 292 14 284z', c: ['#fffdf4', '#f8e8d0', '#d8bc98'], seam: 6 },
      {
        d: 'M300 128m-46 0a46 46 0 1 0 92 0a46 46 0 1 0 -92 0z',
        c: tones,
        seam: 6,
        gloss: ['M270 112a34 34 0 0 1 40 -18a40 30 0 0 0 -40 18z'],
      },
    ],
    { line: 12 },
  );

export default [
  {
    machine: 301,
    name: 'Messenger Dove',
    level: 57,
    scenery: 'ruins',
    light: 'plum evening',
    frame: 'crystal',
    symbols: ['dove', 'love-letter', 'feather', 'olive', 'bow-and-arrow'],
    moreSymbols: { sun: 'sun-with-face' },
    tune: { beatsAMinute: 111, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 301 },
    pictures: {
      dove: icon('dove', 190),
      heart: icon('red-heart', 74),
      paper: drawing(560, 420, paper(parchment)),
      'paper-rose': drawing(560, 420, paper(rose)),
      envelope: drawing(600, 300, envelope(parchment)),
      'envelope-rose': drawing(600, 300, envelope(rose)),
    },
  },
] satisfies Face[];
