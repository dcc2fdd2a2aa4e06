import { noto } from '../../../../assets/draw/noto.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, lin, path } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

/** A mountain with the clan's flag on it, which rises out of the clouds. */
const peak = () =>
  at(105, 0, 0.42, noto('triangular-flag')) +
  solid([{ d: 'M26 212L62 146L84 168L128 88L174 160L194 138L230 212z', c: ['#b8ccf4', '#6c86c0', '#38467c'], soft: 6 }]) +
  path(
    'M128 94L162 147L146 160L133 142L118 164L104 146L99 150zM62 152L80 171L66 180L54 170L46 180zM194 144L216 184L200 176L190 184L180 162z',
    {
      fill: lin(['#ffffff', '#d8ecff']),
    },
  ) +
  solid([
    {
      d: 'M32 244A17 17 0 0 1 30 210A24 24 0 0 1 70 204A31 31 0 0 1 124 209A25 25 0 0 1 168 206A28 28 0 0 1 222 211A17 17 0 0 1 224 244z',
      c: ['#ffffff', '#e4f0ff', '#a8c4f0'],
      soft: 5,
    },
  ]);

export default art('Clans/Challenges', {
  pictures: {
    ...landscape('valley', { machine: 3, scenery: 'alps', light: 'yellow sunrise' }),
    peak: symbolDrawing(320, peak),
    flag: icon('triangular-flag', 96),
    spins: icon('slot-machine', 96),
    wins: icon('glowing-star', 96),
  },
});
