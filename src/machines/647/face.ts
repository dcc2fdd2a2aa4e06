import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';

/** From its root at the lower end, with suckers. */
const arm = (): Svg =>
  solid(
    [
      {
        d: 'M14 116C6 84 12 60 20 42C26 28 24 16 38 8C50 4 56 16 48 22C42 28 42 36 40 48C38 68 46 92 46 116z',
        c: ['#ff9a7a', '#e8482c', '#98180c'],
        soft: 4,
      },
    ],
    {
      line: 8,
    },
  ) + each(5, (i) => path(oval(22 + (i % 2) * 3, 100 - i * 17, 4.6 - i * 0.5), { fill: '#ffe0c8' }));

export default [
  {
    machine: 647,
    name: 'Eight Busy Arms',
    level: 110,
    scenery: 'ocean',
    light: 'violet water',
    frame: 'brass',
    symbols: ['octopus', 'treasure-chest', 'amphora', 'crab', 'old-key'],
    tune: { beatsAMinute: 93, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 647 },
    pictures: { arm: drawing(60, 120, arm), bow: icon('ribbon', 72) },
  },
] satisfies Face[];
