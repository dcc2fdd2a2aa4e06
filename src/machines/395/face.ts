import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { bell, chord, mallet, run, sparkle } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const card = ['#f0fbff', '#a8d4ec', '#5c88b0'];
/** Pale blue paper, string, a stamp and a postmark. It must not look like the presents beside it. */
const parcel = (isOpen: boolean): Svg =>
  solid(
    [
      ...(isOpen
        ? [
            { d: 'M24 92L62 28L116 66L104 96z', c: card },
            { d: 'M232 92L194 28L140 66L152 96z', c: card },
          ]
        : []),
      { d: box(20, 78, 216, 160, 14), c: card, soft: 9 },
      ...(isOpen
        ? [{ d: box(44, 78, 168, 26, 8), c: ['#2c5078', '#183450'], high: 0 }]
        : [{ d: box(12, 52, 232, 46, 12), c: ['#ffffff', '#c4e4f4', '#78a4c4'], seam: 4 }]),
      ...(isOpen ? [] : [{ d: box(116, 50, 24, 190, 5), c: ['#8ab4ff', '#2a60d8', '#103080'], seam: 3 }]),
      { d: box(160, 120, 56, 66, 5), c: ['#fffef4', '#e8f0ff'], seam: 3 },
      { d: box(168, 128, 40, 50, 4), c: ['#ff9a8a', '#d8304c'], high: 0.4 },
    ],
    { line: 11 },
  ) + '<path d="M40 200q12-12 24 0t24 0M40 216q12-12 24 0t24 0" fill="none" stroke="#28506c" stroke-width="5" opacity=".7"/>';

const post = {
  moreSymbols: { parcel: () => parcel(false) },
  pictures: {
    parcel: symbolDrawing(200, () => parcel(false)),
    'open-parcel': symbolDrawing(200, () => parcel(true)),
  },
  sounds: {
    // The postman's bell.
    'free-spin-win': effect(1.5, -19, (into) => {
      run(into, [79, 84, 79, 84], 0.09, bell, { level: 0.7 });
      chord(into, [74, 78, 81, 86], mallet, { at: 0.42, level: 0.5 });
      sparkle(into, 0.5, 0.7, 12);
    }),
  },
};

export default [
  {
    machine: 395,
    name: 'Parcel Lane',
    level: 4,
    scenery: 'village',
    light: 'rosy morning',
    frame: 'icing',
    symbols: ['wrapped-gift', 'birthday-cake', 'ribbon', 'teddy-bear', 'love-letter'],
    tune: { beatsAMinute: 89, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 395 },
    ...post,
  },
  {
    machine: 521,
    name: 'Tinsel Evening',
    level: 40,
    scenery: 'village',
    light: 'snowy blue evening',
    frame: 'crystal',
    symbols: ['christmas-tree', 'wrapped-gift', 'own:bell', 'cookie', 'socks'],
    tune: { beatsAMinute: 91, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 521 },
    ...post,
  },
] satisfies Face[];
