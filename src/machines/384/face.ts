import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';

/** Honey that runs down from an edge, in drops of different lengths. */
const drips = (): Svg =>
  path(
    'M0 0H200V40C196 70 182 74 178 48C174 34 160 36 158 62C156 108 134 110 132 66C130 44 116 42 112 58C106 84 92 82 88 56C84 40 70 44 68 76C66 126 42 124 40 72C38 44 26 46 22 58C14 74 2 62 0 44z',
    {
      fill: '#f5a81c',
      stroke: '#a85a08',
      'stroke-width': 5,
    },
  ) +
  path('M0 0H200V14Q100 26 0 14z', { fill: '#ffe48a', opacity: 0.8 }) +
  path('M48 50Q46 84 54 98', { fill: 'none', stroke: '#fff3c0', 'stroke-width': 6, 'stroke-linecap': 'round', opacity: 0.8 });

/** Nobody knows yet what is in it. */
const liddedJar = (): Svg => at(0, 0, 1, noto('jar')) + label('?', 128, 190, 120, { max: 120 });

export default [
  {
    machine: 384,
    name: 'Sticky Spoon Larder',
    level: 12,
    scenery: 'larder',
    light: 'amber sunset',
    frame: 'vine',
    symbols: ['honey-pot', 'jar', 'bread', 'honeybee', 'pear'],
    tune: { beatsAMinute: 92, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 384 },
    moreSymbols: { 'lidded-jar': liddedJar },
    pictures: { drips: drawing(200, 120, drips, { over: 4 }) },
  },
] satisfies Face[];
