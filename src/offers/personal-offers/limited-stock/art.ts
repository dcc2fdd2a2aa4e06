import { glint } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { heaps } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';

const wood = ['#ffd08a', '#d0843c', '#7a3c18'];
const stripes = [
  ['#ff8a7a', '#f2344a', '#b00c3c'],
  ['#ffffff', '#fff4e0', '#e8c8a8'],
];

/** Striped cloth with a scalloped hem, on a field of 1010 × 176. */
const awning = (): Svg =>
  solid(
    Array.from({ length: 11 }, (_, i) => {
      const [top, foot, width] = [60 + i * 81, 8 + i * 90.5, 90.5];
      return {
        d: `M${top} 8H${top + 81}L${foot + width} 120V132A${width / 2} 34 0 0 1 ${foot} 132V120z`,
        c: stripes[i % 2]!,
        soft: 4,
        seam: 4,
      };
    }),
    { line: 10 },
  );

const sign = (): Svg =>
  solid([
    { d: box(6, 8, 548, 70, 16), c: wood, soft: 5 },
    { d: box(16, 18, 528, 50, 10), c: ['#a85a24', '#84401c', '#5c2810'], soft: 2, high: 0.2 },
  ]) + each(2, (i) => solid([{ d: oval(i ? 534 : 26, 43, 6), c: ['#fff6b8', '#ffc933', '#a85406'], soft: 1 }], { line: 4, drop: false }));

const shelf = (): Svg => solid([{ d: box(6, 5, 608, 18, 8), c: wood, soft: 3 }], { line: 7 });

/** An open crate with treasure in it, on a field of 300. */
const crate = (): Svg =>
  at(36, 44, 0.94, heaps[4]!()) +
  at(176, 28, 0.42, noto('gem-stone')) +
  solid([
    { d: 'M24 150H276L260 284H40z', c: wood, soft: 6 },
    { d: 'M18 144H282V172H18z', c: ['#ffe0a8', '#e09a4c', '#94501e'], soft: 4, seam: 7 },
    { d: 'M32 220H268L264 246H36z', c: ['#ffe0a8', '#e09a4c', '#94501e'], soft: 4, seam: 7 },
  ]) +
  each(3, (i) => line(`M${86 + i * 64} 176L${90 + i * 60} 280`, '#6a3212', 4, { opacity: 0.6 })) +
  turn(-14, 88, 208, at(52, 178, 0.3, noto('label'))) +
  glint(80, 120, 16);

export default art('LimitedStockOffer', {
  pictures: {
    awning: drawing(1010, 176, awning, { over: 12 }),
    sign: drawing(560, 88, sign, { over: 8 }),
    shelf: drawing(620, 30, shelf, { over: 8, slice: [40, 0, 40, 0] }),
    crate: drawing(300, 300, crate, { over: 16 }),
  },
});
