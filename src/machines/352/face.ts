import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { at, line, path, rad, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** On a field of 256, with something in it. */
const bubble = (inside: Svg = ''): Svg =>
  halo(128, 128, 126, '#8ff5ff', 0.5) +
  path(oval(128, 128, 106), {
    fill: rad(
      [
        ['#e8fdff', 0, 0.5],
        ['#7ae0ff', 0.62, 0.7],
        ['#2a8af0', 0.9, 0.95],
        ['#0c3ca0', 1],
      ],
      [0.42, 0.36, 0.7],
    ),
  }) +
  inside +
  line(oval(128, 128, 106), '#e8fdff', 7, { opacity: 0.85 }) +
  path('M58 96A78 78 0 0 1 112 50A96 96 0 0 0 76 112z', { fill: '#ffffff', opacity: 0.85 }) +
  path(oval(176, 184, 14, 10), { fill: '#ffffff', opacity: 0.6 }) +
  glint(190, 62, 26);

export default [
  {
    machine: 352,
    name: 'Puffer Bubbles',
    level: 14,
    scenery: 'ocean',
    light: 'aqua water',
    frame: 'crystal',
    symbols: ['blowfish', 'tropical-fish', 'shrimp', 'spiral-shell', 'coral'],
    tune: { beatsAMinute: 108, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 352 },
    moreSymbols: { bubble: () => bubble() },
    pictures: {
      ball: symbolDrawing(96, () => bubble(at(36, 36, 0.72, noto('blowfish')))),
      bubble: symbolDrawing(48, () => bubble()),
    },
  },
] satisfies Face[];
