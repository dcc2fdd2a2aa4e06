import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';
import { cover } from '../../bonus/rounds/picks/breakfast.drawings.ts';

/** Syrup that runs down over a tower. */
const syrup = (): Svg =>
  solid(
    [
      {
        d: `M0 0H160V190${Array.from({ length: 5 }, (_, i) => `Q${160 - i * 32 - 4} ${250 + ((i * 37) % 60)} ${144 - i * 32} ${250 + ((i * 37) % 60)}Q${160 - i * 32 - 28} ${250 + ((i * 37) % 60)} ${128 - i * 32} 190`).join('')}z`,
        c: ['#ffcf5a', '#e08a14', '#9a4c08'],
        soft: 6,
      },
    ],
    { line: 8 },
  ) + each(4, (i) => path(box(18 + i * 36, 16, 9, 110 + ((i * 29) % 50), 5), { fill: lin(['#fff6c8', '#ffcf5a']), opacity: 0.7 }));

export default [
  {
    machine: 355,
    name: 'Pancake Towers',
    level: 37,
    scenery: 'diner',
    light: 'yellow sunrise',
    frame: 'icing',
    symbols: ['pancakes', 'waffle', 'bacon', 'butter', 'blueberries'],
    tune: { beatsAMinute: 89, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 355 },
    moreSymbols: { bonus: cover },
    pictures: {
      syrup: drawing(160, 320, syrup),
    },
  },
] satisfies Face[];
