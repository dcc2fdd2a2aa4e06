import { halo } from '../../../assets/draw/light.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { pluck, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const marble = ['#ffffff', '#e4d4d8', '#a08a98'] as const;
const gold = ['#fff0a0', '#e8a83a', '#8a5414'] as const;

/** Taller than it is wide. Its strings lie apart, so that they can swing. */
const frame = (): Svg =>
  halo(120, 160, 150, '#ffe8c0', 0.5) +
  solid(
    [
      { d: 'M22 286Q10 60 56 24Q86 2 108 34Q150 92 222 78L226 108Q146 124 96 70Q60 90 62 286z', c: marble, soft: 9 },
      { d: 'M40 286L212 104L232 116L76 296z', c: gold, soft: 5, seam: 5 },
      { d: box(14, 280, 92, 30, 10), c: gold, seam: 5 },
    ],
    { line: 11 },
  );
const strings = (): Svg =>
  each(6, (i) =>
    path(`M${82 + i * 22} ${76 + i * 6}V${238 - i * 23}`, { stroke: '#fff6d0', 'stroke-width': 5, 'stroke-linecap': 'round' }),
  );

export default [
  {
    machine: 524,
    name: 'Marble Strings',
    level: 43,
    scenery: 'ruins',
    light: 'rose dawn',
    frame: 'stone',
    symbols: ['harp', 'dove', 'olive', 'flute', 'classical-building'],
    tune: { beatsAMinute: 88, root: 65, scale: 'lydian', lead: 'pluck', beat: 'soft', seed: 524 },
    pictures: { frame: drawing(244, 320, frame), strings: drawing(244, 320, strings) },
    sounds: { glissando: effect(1.1, -20, (into) => run(into, [60, 64, 67, 71, 72, 76, 79, 83, 84], 0.08, pluck, { level: 0.8 })) },
  },
] satisfies Face[];
