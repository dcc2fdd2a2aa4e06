import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, rad, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

/** It looks back at whoever picks it. */
const nut = (): Svg =>
  solid([{ d: oval(128, 132, 104, 100), c: ['#c88a54', '#7c4420', '#34140a'], round: true, soft: 14 }]) +
  each(11, (i) =>
    turn(
      -50 + 10 * i,
      128,
      132,
      line(`M128 ${44 + (i % 3) * 8}v${26 + (i % 2) * 14}`, '#e8b07a', 5, { opacity: 0.7, 'stroke-linecap': 'round' }),
    ),
  ) +
  [
    [94, 122, 15],
    [162, 122, 15],
    [128, 170, 18],
  ]
    .map(([x, y, r]) => path(oval(x!, y!, r!), { fill: '#2a0c06' }) + path(oval(x! - 4, y! - 5, r! / 3), { fill: '#f0c8a0' }))
    .join('');

const leaf = 'M128 128Q64 104 20 20Q108 40 128 128z';
/** It lies on the ground, in its shadow. */
const coconut = (): Svg =>
  path(oval(132, 228, 112, 20), {
    fill: rad([
      ['#04141c', 0, 0.8],
      ['#04141c', 0.6, 0.6],
      ['#04141c', 1, 0],
    ]),
  }) +
  at(
    38,
    -18,
    0.7,
    solid(
      [-62, 152, -10, 100].map((angle) => ({
        d: leaf,
        c: ['#c8f86a', '#3cb43c', '#0c5c2c'],
        seam: 6,
        transform: `rotate(${angle} 128 128)`,
      })),
    ),
  ) +
  at(20, 39, 0.84, nut());
const leaves = (): Svg =>
  solid(
    [-38, 38, 0].map((angle) => ({
      d: leaf,
      c: ['#c8f86a', '#3cb43c', '#0c5c2c'],
      seam: 6,
      transform: `rotate(${angle} 128 128)`,
    })),
    { line: 12 },
  );

export default [
  {
    machine: 555,
    name: 'Chatter Canopy',
    level: 12,
    scenery: 'jungle',
    light: 'turquoise noon',
    frame: 'timber',
    symbols: ['own:parrot', 'monkey', 'feather', 'pineapple', 'kiwi-fruit'],
    tune: { beatsAMinute: 118, root: 62, scale: 'major', lead: 'mallet', beat: 'hand', seed: 555 },
    pictures: { coconut: symbolDrawing(260, coconut), leaves: symbolDrawing(92, leaves) },
  },
] satisfies Face[];
