import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A sheet of paper with some lines of writing. */
const page =
  (more: Svg = '') =>
  (): Svg =>
    turn(
      -6,
      128,
      128,
      solid([{ d: box(46, 16, 164, 224, 14), c: ['#fffdf0', '#f4e4b8', '#c8a468'], soft: 7 }]),
      each(6, (i) => path(box(68, 46 + 30 * i, i % 3 === 2 ? 84 : 120, 9, 4), { fill: '#8a6cb8', opacity: 0.65 })),
      more,
    );

export default [
  {
    machine: 565,
    name: "Wizard's Homework",
    level: 117,
    scenery: 'workshop',
    light: 'violet candlelight',
    frame: 'stone',
    symbols: ['man-mage-light-skin-tone', 'own:spell-book', 'magic-wand', 'owl', 'own:potion'],
    tune: { beatsAMinute: 119, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 565 },
    moreSymbols: { page: () => page(at(56, 66, 0.62, noto('glowing-star')))(), 'empty-page': page(), 'crystal-ball': 'crystal-ball' },
  },
] satisfies Face[];
