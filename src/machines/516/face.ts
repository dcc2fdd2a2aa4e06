import { box, oval, poly, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const brass = ['#ffe9a0', '#d8983a', '#7a4410'] as const;
const night = ['#3a5ca8', '#1c3470', '#0c1840'] as const;

/** A compass without its needle. */
const dial = (): Svg =>
  solid(
    [
      { d: oval(128, 128, 118), c: brass, soft: 8 },
      { d: oval(128, 128, 94), c: night, seam: 6, soft: 4 },
    ],
    { line: 12 },
  ) +
  each(16, (i) => turn(i * 22.5, 128, 128, path(box(125, 42, 6, i % 4 ? 12 : 24, 3), { fill: '#ffe9b0' }))) +
  path(poly(ring(128, 128, 4, 62)), { fill: '#5a7cc8', opacity: 0.8 });

const half = (colours: readonly [string, string, string], points: string): Svg => solid([{ d: points, c: colours, soft: 4 }], { line: 8 });
const needle = (): Svg =>
  half(['#ffb0a0', '#e8402a', '#8a1410'], 'M128 34L148 128H108z') +
  half(['#ffffff', '#c8d4e8', '#7a88a8'], 'M128 222L148 128H108z') +
  path(oval(128, 128, 13), { fill: '#ffe08a', stroke: '#5a3010', 'stroke-width': 5 }) +
  line('M128 60V112', '#ffffff', 4, { opacity: 0.6 });

export default [
  {
    machine: 516,
    name: 'Needle Points North',
    level: 15,
    scenery: 'harbour',
    light: 'starry navy',
    frame: 'brass',
    symbols: ['compass', 'world-map', 'telescope', 'own:anchor', 'scroll'],
    tune: { beatsAMinute: 104, root: 60, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 516 },
    pictures: { dial: symbolDrawing(256, dial), needle: symbolDrawing(256, needle) },
  },
] satisfies Face[];
