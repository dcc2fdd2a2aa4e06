import { streak } from '../draw/light.ts';
import { at, group, type Svg } from '../draw/svg.ts';
import { drawing, type Drawings } from '../package.ts';

/** Units of a symbol in a cell of 150 × 138. */
const symbolSize = 142;
/** Air around it in its cell. */
const air = 1;
const scale = (symbolSize - 2 * air) / 256;
const inCell = (draw: () => Svg) => at(air, air, scale, draw());
/** From row to row. */
const cellHeight = 138;
/** The same in the units of a drawing, which is 256 high for one row. */
export const rowStep = Math.floor(cellHeight / scale);
/** Of the drawing of a symbol that covers so many rows. What is lower is cut off. */
export const tallHeight = (rows: number): number => 256 + rowStep * (rows - 1);

/** From reel to reel. */
const cellWidth = 158;

/** Each symbol as `symbols/<prefix><name>`, and with `-blur` smeared by the speed of its reel. A big one covers several rows or reels. */
export const onReels = (symbols: Readonly<Record<string, () => Svg>>, prefix = '', { rows = 1, reels = 1 } = {}): Drawings => {
  const [width, height] = [symbolSize + (reels - 1) * cellWidth, symbolSize + (rows - 1) * cellHeight];
  return Object.fromEntries(
    Object.entries(symbols).flatMap(([name, draw]) => [
      [`symbols/${prefix}${name}`, drawing(width, height, () => inCell(draw), { over: 4 })],
      [
        `symbols/${prefix}${name}-blur`,
        drawing(width, height, () => group({ filter: streak(11.5) }, inCell(draw)), { over: 44, detail: 0.5, maxScale: 0.7 }),
      ],
    ]),
  );
};
