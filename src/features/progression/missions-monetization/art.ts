import { box } from '../../../../assets/draw/shapes.ts';
import { each, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';
import { chest } from '../../../../assets/draw/treasure.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';

/** Dark water under a lamp. 620 × 128. */
const water = (): Svg =>
  within(
    box(0, 0, 620, 128, 16),
    path(box(0, 0, 620, 128), { fill: lin(['#1c7ca8', '#123c80', '#0c1c54'], [0, 0, 1, 1]) }),
    each(5, (i) => line(`M-20 ${14 + i * 26}q40 -16 80 0t80 0t80 0t80 0t80 0t80 0t80 0t80 0`, '#8fe6ff', 4, { opacity: 0.16 })),
  );

export default art('MissionsMonetization', {
  pictures: { chest: symbolDrawing(200, () => chest(true)), water: drawing(620, 128, water, { maxScale: 1.5 }) },
});
