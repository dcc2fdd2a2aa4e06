import { COLOURS } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import { coin, heaps, METAL } from '../../../assets/draw/treasure.ts';
import { art, drawEach, drawing } from '../../../assets/package.ts';

const polar = (r: number, degrees: number) => {
  const angle = (degrees * Math.PI) / 180;
  return `${(100 + r * Math.cos(angle)).toFixed(1)} ${(100 + r * Math.sin(angle)).toFixed(1)}`;
};
/** Half a ring that ends in an arrow's head, on a field of 200. */
const arrow = (from: number) =>
  `M${polar(90, from)}A90 90 0 0 1 ${polar(90, from + 112)}L${polar(106, from + 112)}L${polar(74, from + 150)}L${polar(42, from + 112)}L${polar(58, from + 112)}A58 58 0 0 0 ${polar(58, from)}z`;
const arrows = (tones: readonly string[]): Svg =>
  solid(
    [
      { d: arrow(-160), c: tones, soft: 4 },
      { d: arrow(20), c: tones, soft: 4 },
    ],
    { line: 12 },
  );
const cashback = (tones: readonly string[], middle: Svg): Svg => arrows(tones) + middle + glint(134, 62, 14);

const metals = {
  bronze: ['#ffd0a0', '#d8803c', '#84401c'],
  silver: ['#ffffff', '#c4d0ec', '#7080ac'],
  gold: ['#fff6b8', '#ffc933', '#c07008'],
};
const shield = () =>
  solid([{ d: 'M100 46L150 62C152 112 134 142 100 160C66 142 48 112 50 62z', c: ['#f0b0ff', '#a840f0', '#5c14a8'], soft: 6 }], {
    line: 10,
  });
const sun = () =>
  solid(
    [
      { d: star(100, 100, 10, 84, 58), c: METAL, soft: 5 },
      { d: oval(100, 100, 46), c: COLOURS.red.slice(0, 3), seam: 6 },
    ],
    { line: 10 },
  );

export default art('Cashback', {
  pictures: {
    ...drawEach(metals, '', (tones) => drawing(100, 96, () => at(0, -2, 0.5, cashback(tones, coin(100, 100, 44))), { over: 8 })),
    payback: drawing(100, 96, () => at(0, -2, 0.5, cashback(COLOURS.green.slice(0, 3), shield() + coin(100, 98, 30))), { over: 8 }),
    golden: drawing(100, 96, () => at(0, -2, 0.5, sun() + coin(100, 100, 34) + glint(136, 56, 16)), { over: 8 }),
    'payback-story': drawing(
      300,
      300,
      () => at(20, 10, 1.3, cashback(COLOURS.green.slice(0, 3), shield() + coin(100, 98, 30))) + at(50, 150, 0.8, heaps[3]!()),
      { over: 20 },
    ),
  },
});
