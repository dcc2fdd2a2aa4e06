import { streak } from '../draw/light.ts';
import { at, group, type Svg } from '../draw/svg.ts';
import { drawing, type Drawings } from '../package.ts';

/** Units of a symbol in a cell of 150 × 138. */
const symbolSize = 134;
/** Air around it in its cell. */
const air = 5;
const inCell = (draw: () => Svg) => at(air, air, (symbolSize - 2 * air) / 256, draw());

/** Each symbol as `symbols/<prefix><name>`, and with `-blur` smeared by the speed of its reel. */
export const onReels = (symbols: Readonly<Record<string, () => Svg>>, prefix = ''): Drawings =>
  Object.fromEntries(
    Object.entries(symbols).flatMap(([name, draw]) => [
      [`symbols/${prefix}${name}`, drawing(symbolSize, symbolSize, () => inCell(draw), { over: 4 })],
      [
        `symbols/${prefix}${name}-blur`,
        drawing(symbolSize, symbolSize, () => group({ filter: streak(11.5) }, inCell(draw)), { over: 44, detail: 0.5 }),
      ],
    ]),
  );
