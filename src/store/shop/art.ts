import { INK } from '../../../assets/draw/colours.ts';
import { shadow } from '../../../assets/draw/light.ts';
import { each, group, lin, path } from '../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../assets/package.ts';

const stripes = [
  ['#3a1088', '#5420b0', '#7a34dc'],
  ['#26086a', '#3c1290', '#5a22b8'],
];
/** The roof of a market stall, with a golden seam. */
const awning = () =>
  group(
    { filter: shadow(5, 5, 0.6) },
    each(30, (i) => path(`M${i * 64} 0h64v184a32 14 0 0 1 -64 0z`, { fill: lin(stripes[i % 2]!), stroke: INK, 'stroke-width': 2 })),
    each(30, (i) => path(`M${i * 64} 184a32 14 0 0 0 64 0`, { fill: 'none', stroke: '#ffcf3f', 'stroke-width': 4 })),
  );

export default art('GlimStore', {
  pictures: {
    awning: drawing(1920, 200, awning, { maxScale: 1 }),
    stall: icon('shopping-bags', 80),
    crown: icon('crown'),
    bucks: icon('dollar-banknote', 180),
  },
});
