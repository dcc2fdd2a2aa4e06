import { noto } from '../../../../assets/draw/noto.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

/** A mountain with the clan's flag on it. */
const peak = () =>
  at(105, 0, 0.42, noto('triangular-flag')) +
  solid([
    { d: 'M10 222L60 146L84 168L128 88L174 160L194 138L246 222Q128 246 10 222z', c: ['#b8ccf4', '#6c86c0', '#38467c'], soft: 6 },
    { d: 'M10 222Q60 196 124 208T246 222Q128 246 10 222z', c: ['#a4e86c', '#4cb044', '#1c6c34'], soft: 4, seam: 5 },
  ]) +
  path(
    'M128 94L162 147L146 160L133 142L118 164L104 146L99 150zM60 152L80 171L66 180L54 170L44 178zM194 144L218 181L200 176L190 184L180 162z',
    {
      fill: lin(['#ffffff', '#d8ecff']),
    },
  ) +
  each(4, (i) => path(`M${44 + i * 50} ${216 + (i % 2) * 6}l9 -30l9 30z`, { fill: '#1c7c3c', stroke: '#0c4424', 'stroke-width': 3 }));

export default art('Clans/Challenges', {
  pictures: {
    ...landscape('valley', { machine: 3, scenery: 'alps', light: 'yellow sunrise' }),
    peak: symbolDrawing(320, peak),
    flag: icon('triangular-flag', 96),
    spins: icon('slot-machine', 96),
    wins: icon('glowing-star', 96),
  },
});
