import { INK } from '../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../assets/draw/light.ts';
import { box, oval, type Point } from '../../../../assets/draw/shapes.ts';
import { each, ink, lin, line, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';

const leather = ['#1c9c8c', '#0c5c6c', '#08324c'];
const paper = ['#fffdf4', '#fff2d4', '#f2d8a4'];

/** Lines that nobody can copy by hand. */
const guilloche = (x: number, y: number, width: number, height: number): Svg =>
  each(Math.ceil(height / 13), (row) => {
    const points: Point[] = Array.from({ length: 25 }, (_, i) => [x + (i * width) / 24, y + row * 13 + Math.sin(i / 1.6 + row / 2) * 9]);
    return line(`M${points.map((point) => point.join(' ')).join('L')}`, '#e0a860', 1.4, { opacity: 0.4 });
  });

const page = (x: number, y: number, width: number, height: number): Svg => {
  const d = box(x, y, width, height, 14);
  return path(d, { fill: lin(paper), filter: bevel(3, '#b8803c', 0.5) }) + within(d, guilloche(x, y, width, height));
};

/** An open passport with its two pages side by side, or one above the other. */
export function passport(width: number, height: number): Svg {
  const edge = 20;
  const cover = box(0, 0, width, height, 34);
  const isTall = height > width;
  const [pageWidth, pageHeight] = isTall ? [width - 2 * edge, height / 2 - edge] : [width / 2 - edge, height - 2 * edge];
  const [x2, y2] = isTall ? [edge, height / 2] : [width / 2, edge];
  const fold = isTall ? box(edge, height / 2 - 16, pageWidth, 32) : box(width / 2 - 16, edge, 32, pageHeight);
  const across = isTall ? ([0, 0, 0, 1] as const) : ([0, 0, 1, 0] as const);
  return (
    ink(cover, 9, { filter: shadow(10, 12, 0.6) }) +
    path(cover, { fill: lin(leather), filter: bevel(6, '#041c30') }) +
    line(box(9, 9, width - 18, height - 18, 26), '#ffd86a', 2.5, { 'stroke-dasharray': '11 8' }) +
    page(edge, edge, pageWidth, pageHeight) +
    page(x2, y2, pageWidth, pageHeight) +
    path(fold, {
      fill: lin(
        [
          ['#8a5420', 0, 0],
          ['#8a5420', 0.5, 0.4],
          ['#8a5420', 1, 0],
        ],
        across,
      ),
    })
  );
}

/** What an officer puts beside the picture. */
export const stamp = (size: number): Svg => {
  const [middle, colour] = [size / 2, '#e0384c'];
  return turn(
    -14,
    middle,
    middle,
    line(oval(middle, middle, middle * 0.9), colour, 5) +
      line(oval(middle, middle, middle * 0.62), colour, 3) +
      each(12, (i) => turn(i * 30, middle, middle, line(`M${middle} ${middle * 0.16}V${middle * 0.3}`, colour, 5))) +
      path(`M${middle * 0.62} ${middle * 1.2}Q${middle} ${middle * 1.6} ${middle * 1.38} ${middle * 1.2}z`, { fill: colour }) +
      path(`M${middle * 0.94} ${middle * 0.5}V${middle * 1.12}H${middle * 0.58}z`, { fill: colour }) +
      path(`M${middle * 1.04} ${middle * 0.62}V${middle * 1.12}H${middle * 1.36}z`, { fill: colour }),
  );
};

/** The frame round a picture, with the teeth of a postage stamp. */
export function postage(size: number): Svg {
  const teeth = 11;
  const step = size / teeth;
  const bite = (x: number, y: number) => oval(x, y, step * 0.27);
  const holes = Array.from({ length: teeth + 1 }, (_, i) =>
    [bite(i * step, 0), bite(i * step, size), bite(0, i * step), bite(size, i * step)].join(''),
  ).join('');
  return (
    path(box(0, 0, size, size) + holes, { fill: '#ffffff', 'fill-rule': 'evenodd', filter: shadow(3, 4, 0.45) }) +
    line(box(step * 0.8, step * 0.8, size - step * 1.6, size - step * 1.6), INK, 2, { opacity: 0.35 })
  );
}
