import { INK } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

/** A sack of them, open and full. */
const peanutBag = (): Svg =>
  at(40, 0, 0.44, noto('peanuts')) +
  at(108, 6, 0.42, noto('peanuts')) +
  solid([
    {
      d: 'M36 98Q128 124 220 98Q246 172 220 226Q210 246 186 246H70Q46 246 36 226Q10 172 36 98z',
      c: ['#ffe0a0', '#d8984a', '#7c4414'],
      soft: 12,
    },
    { d: box(70, 148, 116, 60, 16), c: ['#ff9a7a', '#e0442c', '#7c1410'], seam: 6 },
  ]) +
  each(7, (i) => line(`M${48 + 27 * i} 108v16`, '#fff0c8', 5, { opacity: 0.7 })) +
  line('M94 178H162', '#fff0d0', 12);

/** Seen from above the reel: it hangs down and curls at its tip. */
const trunk = (): Svg => {
  const way = 'M46 -14Q30 60 50 112T58 178Q48 206 26 190';
  return (
    line(way, INK, 54) +
    line(way, '#7c8aa8', 42) +
    line(way, '#b0bcd4', 20, { opacity: 0.8 }) +
    each(8, (i) => line(`M${26 + (i > 4 ? 8 : 2)} ${18 + 20 * i}q14 8 28 0`, '#54607c', 4))
  );
};

export default [
  {
    machine: 630,
    name: 'Trunk Road',
    level: 98,
    scenery: 'savanna',
    light: 'red sunset',
    frame: 'stone',
    symbols: ['elephant', 'rhinoceros', 'water-buffalo', 'peanuts', 'long-drum'],
    tune: { beatsAMinute: 106, root: 55, scale: 'dorian', lead: 'mallet', beat: 'hand', seed: 630 },
    moreSymbols: { 'peanut-bag': peanutBag },
    pictures: { elephant: icon('elephant', 96), walker: icon('elephant', 280), trunk: drawing(92, 210, trunk, { over: 12 }) },
  },
] satisfies Face[];
