import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const black = ['#7a6a8a', '#3a2c4c', '#1c1030'] as const;
const cloth = ['#d8a86a', '#a86c34', '#6a3c18'] as const;
const brass = ['#fff3a0', '#ffc02e', '#a85c08'] as const;

/** An amplifier with its knobs in a row. */
const amplifier = (): Svg =>
  solid(
    [
      { d: box(88, 12, 80, 26, 12), c: black, seam: 5 },
      { d: box(22, 32, 212, 206, 22), c: black, soft: 7 },
      { d: box(42, 94, 172, 126, 12), c: cloth, seam: 6 },
      { d: box(42, 50, 172, 34, 8), c: brass, seam: 5 },
    ],
    { line: 13 },
  ) +
  each(5, (i) => path(oval(62 + 33 * i, 67, 9), { fill: '#3a2c4c' })) +
  path(oval(128, 157, 50), { fill: '#5c3014' }) +
  path(oval(128, 157, 38), { fill: '#8a5226' }) +
  path(oval(128, 157, 15), { fill: '#3a1c0c' });

export default [
  {
    machine: 423,
    name: 'Garage Encore',
    level: 18,
    scenery: 'stage',
    light: 'red spotlights',
    frame: 'brass',
    symbols: ['guitar', 'drum', 'microphone', 'high-voltage', 'musical-keyboard'],
    tune: { beatsAMinute: 85, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 423 },
    pictures: { amplifier: symbolDrawing(200, amplifier) },
  },
] satisfies Face[];
