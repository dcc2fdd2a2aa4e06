import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** A tub that is full of mud, with bubbles on it. */
const tub = (): Svg =>
  solid(
    [
      { d: 'M24 96H232L206 214Q202 232 184 232H72Q54 232 50 214Z', c: ['#f0b070', '#b8682c', '#6a3010'], soft: 7 },
      { d: oval(128, 96, 108, 40), c: ['#c88a58', '#8a5028', '#5a2c10'], seam: 6 },
    ],
    { line: 13 },
  ) +
  path(oval(92, 92, 22, 17), { fill: '#a86a3c' }) +
  path(oval(86, 86, 8, 6), { fill: '#e8b888' }) +
  path(oval(152, 100, 28, 20), { fill: '#a86a3c' }) +
  path(oval(144, 92, 10, 7), { fill: '#e8b888' }) +
  path(oval(128, 74, 14, 10), { fill: '#a86a3c' }) +
  path('M38 138H218L214 158H42Z', { fill: '#5e2c10', opacity: 0.55 });

export default [
  {
    machine: 411,
    name: 'Mud Bath Club',
    level: 20,
    scenery: 'savanna',
    light: 'blue after rain',
    frame: 'vine',
    symbols: ['hippopotamus', 'crocodile', 'flamingo', 'watermelon', 'lotus'],
    tune: { beatsAMinute: 121, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 411 },
    pictures: { tub: symbolDrawing(200, tub) },
  },
] satisfies Face[];
