import { INK } from '../../../../assets/draw/colours.ts';
import { halo, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, round2 as n, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { bell, reed, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { onShelves } from '../../look/shelf.art.ts';
import { worldOf } from '../../look/world.art.ts';

/** Somebody looks out of the roof. */
const attic = (x: number, y: number, r: number): Svg =>
  ink(oval(x, y, r), 14) +
  path(oval(x, y, r), { fill: rad(['#fffbc0', '#ffc838', '#c86a10'], [0.5, 0.55, 0.7]), stroke: '#a8643a', 'stroke-width': 7 }) +
  [-1, 1].map((side) => path(oval(x + side * r * 0.32, y, r * 0.16, r * 0.26), { fill: INK })).join('');
/** Standing on `foot`, with lanterns beside it. */
function door(x: number, foot: number, width: number, height: number): Svg {
  const arch = (wide: number, high: number) =>
    `M${x - wide / 2} ${foot - 16}V${foot - high + wide / 2}A${wide / 2} ${wide / 2} 0 0 1 ${x + wide / 2} ${foot - high + wide / 2}V${foot - 16}z`;
  return (
    solid(
      [
        { d: arch(width + 30, height + 15), c: ['#c8b8f0', '#7c68b8', '#3c2c70'], soft: 5 },
        { d: arch(width, height), c: ['#c8783c', '#7a3c1c', '#3c180c'], seam: 6, soft: 5 },
        { d: box(x - width / 2 - 34, foot - 22, width + 68, 22, 6), c: ['#d8ccf4', '#8a78c0', '#443478'], seam: 6, soft: 3 },
      ],
      { line: 9, drop: false },
    ) +
    each(3, (i) =>
      line(`M${x + (i - 1) * width * 0.25} ${foot - height * (i === 1 ? 0.97 : 0.9)}V${foot - 26}`, '#3c180c', 4, { opacity: 0.6 }),
    ) +
    path(oval(x + width * 0.32, foot - height * 0.4, 8), { fill: '#ffc838', stroke: INK, 'stroke-width': 4 }) +
    [-1, 1]
      .map((side) => {
        const at = x + side * (width / 2 + 36);
        return (
          halo(at, foot - height * 0.66, 44, '#ffd84a', 0.8) +
          ink(box(at - 10, foot - height * 0.66 - 17, 20, 34, 6), 6) +
          path(box(at - 10, foot - height * 0.66 - 17, 20, 34, 6), { fill: lin(['#fffbc0', '#ffb428']) })
        );
      })
      .join('')
  );
}
/** A crooked house between two towers. The windows are things of their own. */
function house(width: number, height: number, tower: number, entrance: readonly [x: number, width: number, height: number]): Svg {
  const eaves = height * 0.19;
  const [left, right] = [tower * 0.55, width - tower * 0.55];
  const turret = (x: number) => [
    { d: box(x - tower / 2, eaves * 0.9, tower, height - eaves * 0.9 - 8, 8), c: ['#8a78c8', '#54408c', '#2c1c58'], soft: 6 },
    {
      d: poly([
        [x, 6],
        [x + tower * 0.72, eaves],
        [x - tower * 0.72, eaves],
      ]),
      c: ['#e06a9c', '#8c2a64', '#481038'],
      soft: 7,
      seam: 8,
    },
  ];
  return (
    solid(
      [
        { d: box(left, eaves, right - left, height - eaves - 8, 10), c: ['#9c8ad8', '#6450a4', '#382468'], soft: 7 },
        {
          d: poly([
            [left - 6, eaves + 22],
            [width * 0.3, 26],
            [width * 0.7, 26],
            [right + 6, eaves + 22],
          ]),
          c: ['#d85a90', '#7c2458', '#400c30'],
          soft: 8,
          seam: 8,
        },
        ...turret(tower * 0.75),
        ...turret(width - tower * 0.75),
      ],
      { line: 14 },
    ) +
    each(5, (i) => line(`M${n(width * 0.3 - i * 10)} ${n(44 + i * 20)}H${n(width * 0.7 + i * 10)}`, '#f08ab4', 3, { opacity: 0.45 })) +
    each(26, (i) => {
      const [x, y] = [left + tower + ((i * 173) % (right - left - tower * 2)), eaves + 40 + ((i * 97) % (height - eaves - 90))];
      return line(`M${n(x)} ${n(y)}h30m-14 10h32`, '#c4b4f0', 4, { opacity: 0.35 });
    }) +
    attic(width / 2, eaves * 0.66, eaves * 0.24) +
    door(width / 2 + entrance[0], height - 8, entrance[1], entrance[2])
  );
}
const frame = box(8, 8, 112, 118, 44);
const pane = (inside: string, more: Svg): Svg =>
  ink(frame, 12, { filter: shadow(3, 4, 0.5) }) +
  path(frame, { fill: lin(['#f0c890', '#a8643a', '#5c2a18']) }) +
  path(box(18, 18, 92, 98, 36), { fill: inside, stroke: INK, 'stroke-width': 4 }) +
  more;
const bars = line('M64 20V114M20 68H108', '#8a5030', 7);
const dark = (): Svg => pane(lin(['#2c2a6c', '#12103c']), line('M34 40l20 -16M36 54l32 -28', '#8a9cff', 5, { opacity: 0.5 }) + bars);
const lit = (): Svg => pane(rad(['#fffbc0', '#ffc838', '#c86a10'], [0.5, 0.55, 0.7]), at(25, 22, 0.3, noto('money-bag')));
const spooky = (): Svg => pane(rad(['#b8ffd0', '#2cb070', '#0c4838'], [0.5, 0.5, 0.7]), at(25, 26, 0.3, noto('ghost')));
const candle = (): Svg =>
  halo(64, 34, 44, '#ffd84a', 0.8) +
  solid(
    [
      { d: 'M44 56H84V104H44z', c: ['#fffaf0', '#e8d8c0', '#a88a78'], soft: 4 },
      { d: box(28, 100, 72, 20, 9), c: ['#fff0a0', '#e8a828', '#8a4c08'], soft: 4, seam: 5 },
      { d: 'M64 8Q84 30 74 46Q64 56 54 46Q46 32 64 8z', c: ['#fffbd0', '#ffb428', '#f05a10'], seam: 4, round: true },
    ],
    { line: 8 },
  );

const boo = (i: number) =>
  effect(0.9, -20, (into) => reed(into, { note: 58 + i * 2, to: 66 - i * 2, length: 0.7, level: 0.6, tremolo: [7, 0.6] }));

export const haunted = art('RoundHaunted', {
  pictures: {
    ...worldOf(15, 'manor', 'purple night', { horizon: 'high upright' }),
    ...onShelves,
    house: drawing(860, 690, () => house(860, 690, 129, [66, 150, 166]), { over: 14, maxScale: 1.5 }),
    'house-upright': drawing(680, 1010, () => house(680, 1010, 144, [77, 76, 158]), { over: 14, maxScale: 1.5 }),
    window: drawing(128, 134, dark, { over: 10 }),
    'window-win': drawing(128, 134, lit, { over: 10 }),
    'window-lose': drawing(128, 134, spooky, { over: 10 }),
    candle: drawing(128, 128, candle, { over: 8 }),
    ghost: icon('ghost', 290),
  },
  songs: { music: songIn('manor', 15, 96) },
  sounds: {
    ...Object.fromEntries([1, 2, 3, 4, 5].map((i) => [`boo-${i}`, boo(i)])),
    owl: effect(1.2, -20, (into) => run(into, [62, 62, 60], 0.32, reed, { length: 0.26, fall: 2 })),
    win: effect(0.9, -19, (into) => (run(into, [72, 76, 79], 0.07, bell), sparkle(into, 0.15, 0.5, 6))),
    lose: effect(0.9, -19, (into) => run(into, [72, 67, 63, 58], 0.12, reed, { length: 0.3 })),
    close: effect(1.3, -18, (into) => run(into, [60, 57, 53, 48], 0.22, bell, { length: 0.7 })),
  },
});
