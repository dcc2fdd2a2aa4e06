import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { medalPictures } from '../../../assets/faces/medals.ts';
import { icon } from '../../../assets/package.ts';

/** A snail of stone in its slab. */
const fossil = (): Svg =>
  solid([{ d: 'M40 60L96 22L176 30L228 84L222 172L168 230L82 226L28 164Z', c: ['#e8d8c0', '#b09878', '#6a5440'], soft: 8 }], { line: 13 }) +
  path(oval(128, 130, 74, 70), { fill: '#8a6c4c' }) +
  line(
    'M190 132C190 92 160 68 124 70C88 72 66 102 68 134C70 166 98 186 128 182C154 178 168 158 166 134C164 114 146 102 128 104C112 106 102 120 104 134C106 146 118 152 128 148',
    '#f4e4c4',
    15,
    {
      'stroke-linecap': 'round',
      fill: 'none',
    },
  );
const moreSymbols = { fossil };

export default [
  {
    machine: 421,
    name: 'Tiny Arms Valley',
    level: 7,
    scenery: 'volcano',
    light: 'orange haze',
    frame: 'stone',
    symbols: ['t-rex', 'sauropod', 'meat-on-bone', 'egg', 'bone'],
    tune: { beatsAMinute: 111, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 421 },
    moreSymbols,
    pictures: { ...medalPictures, beast: icon('t-rex', 420) },
  },
  {
    machine: 500,
    name: 'Long Neck Valley',
    level: 97,
    scenery: 'volcano',
    light: 'lush blue morning',
    frame: 'vine',
    symbols: ['sauropod', 't-rex', 'nest-with-eggs', 'herb', 'palm-tree'],
    tune: { beatsAMinute: 104, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 500 },
    moreSymbols,
    pictures: { ...medalPictures, beast: icon('sauropod', 420) },
  },
] satisfies Face[];
