/** The lighthouse keeper's study on a clear night: lamplight, old wood, and the sea behind a round window. */

import { darker, INK, lighter, mix } from '../../../assets/draw/colours.ts';
import { blur, halo, outlined, shadow, swollen, vivid } from '../../../assets/draw/light.ts';
import { flatNoto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval, poly } from '../../../assets/draw/shapes.ts';
import { at, each, group, lin, line, path, rad, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import { around, paintedSize, rooms, type Shape, spotsIn, type Thing } from './study.ts';

const wood = ['#c47a3e', '#8a4624', '#4c1e18'] as const;
const brass = ['#fff3b0', '#f0b43c', '#8a4a0c'];
const lamp = '#ffd27a';

/** A thing as it lies in the room: it belongs there, and does not shout. On a field of 256. */
export const laid = (icon: string): Svg =>
  [vivid(1.1), swollen(7, 0.4, 0.36), outlined(4, '#2a1026'), shadow(7, 6, 0.5)].reduce(
    (inner, filter) => group({ filter }, inner),
    at(8, 8, 1, flatNoto(icon, 240)),
  );

const plank = (x: number, y: number, width: number, height: number, shade = 0): Svg =>
  path(box(x, y, width, height, 4), { fill: lin(wood.map((tone) => darker(tone, shade))), stroke: INK, 'stroke-width': 4 }) +
  path(box(x + 5, y + 3, width - 10, Math.min(4, height / 4), 2), { fill: '#ffe0a0', opacity: 0.5 });

/** Sea, moon and the tower with its light, in a ring of brass. */
function porthole(cx: number, cy: number, r: number): Svg {
  const horizon = cy + r * 0.34;
  const stars = random(5);
  const tower = cx + r * 0.42;
  return (
    path(oval(cx, cy, r + 26), { fill: rad(brass, [0.4, 0.3, 0.8]), stroke: INK, 'stroke-width': 6 }) +
    each(12, (i) => {
      const angle = (i * Math.PI) / 6;
      return path(oval(cx + Math.cos(angle) * (r + 13), cy + Math.sin(angle) * (r + 13), 5), { fill: '#7a400c' });
    }) +
    within(
      oval(cx, cy, r),
      path(box(cx - r, cy - r, 2 * r, 2 * r), { fill: lin(['#10124c', '#2c3c9c', '#7a6ad0']) }),
      each(26, () => path(oval(cx + (stars() * 2 - 1) * r, cy - stars() * r * 0.95, 1 + stars() * 1.8), { fill: '#ffffff', opacity: 0.8 })),
      halo(cx - r * 0.4, cy - r * 0.42, r * 0.6, '#fff6c8', 0.75),
      path(oval(cx - r * 0.4, cy - r * 0.42, r * 0.19), { fill: rad(['#ffffff', '#fff3c0', '#ffd98a'], [0.4, 0.35, 0.8]) }),
      path(
        poly([
          [tower, horizon - r * 0.56],
          [cx - r * 1.2, cy - r * 0.75],
          [cx - r * 1.2, cy - r * 0.3],
        ]),
        { fill: '#fff6c0', opacity: 0.35 },
      ),
      path(box(cx - r, horizon, 2 * r, r), { fill: lin(['#3c5cc8', '#12206c']) }),
      each(9, (i) => {
        const y = horizon + 8 + i * 11;
        return path(oval(cx - r * 0.4 + (stars() - 0.5) * 14, y, 12 + i * 5, 2), { fill: '#fff3c0', opacity: 0.5 });
      }),
      path(`M${tower - r * 0.42} ${horizon + 14}Q${tower} ${horizon - 30} ${tower + r * 0.6} ${horizon + 14}z`, { fill: '#1c1444' }),
      path(
        poly([
          [tower - 14, horizon - 8],
          [tower - 9, horizon - r * 0.5],
          [tower + 9, horizon - r * 0.5],
          [tower + 14, horizon - 8],
        ]),
        { fill: lin(['#ffffff', '#c8c0f0'], [0, 0, 1, 0]) },
      ),
      each(2, (i) => path(box(tower - 12, horizon - r * (0.18 + 0.18 * i), 24, r * 0.08), { fill: '#e8384c' })),
      path(box(tower - 8, horizon - r * 0.62, 16, r * 0.12, 3), { fill: '#fff6a8' }),
      path(
        poly([
          [tower - 12, horizon - r * 0.62],
          [tower, horizon - r * 0.74],
          [tower + 12, horizon - r * 0.62],
        ]),
        { fill: '#e8384c' },
      ),
      path(oval(cx - r * 0.2, cy - r * 0.55, r * 0.9, r * 0.4), { fill: '#ffffff', opacity: 0.07 }),
    ) +
    line(`M${cx - r} ${cy}H${cx + r}M${cx} ${cy - r}V${cy + r}`, INK, 12) +
    line(`M${cx - r} ${cy}H${cx + r}M${cx} ${cy - r}V${cy + r}`, '#d8942c', 7)
  );
}

const covers = ['#7a3448', '#2c5470', '#8a5a2c', '#3c6448', '#5c3c74', '#94644c', '#486c7c', '#a0783c'];

/** Books, boxes and bottles at the back of a board: nobody looks for them, but they are in the way of the eye. */
function clutter(from: number, to: number, board: number, seed: number): Svg {
  const next = random(seed);
  let [x, drawn] = [from, ''];
  while (x < to - 16) {
    const tone = darker(covers[Math.floor(next() * covers.length)]!, 0.16);
    const kind = next();
    const edge = { stroke: '#1c0a1c', 'stroke-width': 2.5 };
    if (kind < 0.7) {
      const [wide, high] = [12 + next() * 12, 56 + next() * 40];
      const book =
        path(box(x, board - high, wide, high, 3), { fill: lin([lighter(tone, 0.12), tone, darker(tone, 0.3)], [0, 0, 1, 0]), ...edge }) +
        path(box(x + 2, board - high * 0.82, wide - 4, 4), { fill: '#e8b45c', opacity: 0.65 }) +
        path(box(x + 2, board - high * 0.24, wide - 4, 4), { fill: '#e8b45c', opacity: 0.65 });
      drawn += next() < 0.16 ? turn(9, x, board, book) : book;
      x += wide + 1;
    } else if (kind < 0.84) {
      const wide = 40 + next() * 22;
      drawn += [0, 1, 2]
        .map((i) =>
          path(box(x + i * 3, board - 15 * (i + 1), wide - i * 5, 15, 3), {
            fill: lin([lighter(covers[(i + seed) % covers.length]!, 0.08), darker(covers[(i + seed) % covers.length]!, 0.3)]),
            ...edge,
          }),
        )
        .join('');
      x += wide + 3;
    } else {
      const high = 50 + next() * 22;
      const glass = mix(tone, '#4c9c8c', 0.5);
      drawn +=
        path(
          `M${x + 4} ${board}V${board - high * 0.58}Q${x + 4} ${board - high * 0.74} ${x + 11} ${board - high * 0.8}V${board - high}H${x + 19}V${board - high * 0.8}Q${x + 26} ${board - high * 0.74} ${x + 26} ${board - high * 0.58}V${board}z`,
          { fill: lin([lighter(glass, 0.2), darker(glass, 0.35)], [0, 0, 1, 0]), ...edge },
        ) + path(box(x + 9, board - high - 6, 12, 9, 3), { fill: '#b88a54', ...edge });
      x += 32;
    }
    if (next() < 0.12) x += 16;
  }
  return drawn;
}

/** A case with an open front; its boards come from the room. */
const shelves = (x: number, y: number, width: number, height: number, boards: readonly number[]): Svg =>
  path(box(x, y, width, height, 8), { fill: lin(['#3c1a30', '#5c2a30', '#34142c']), stroke: INK, 'stroke-width': 6 }) +
  each(Math.round(width / 46), (i) => line(`M${x + 23 + i * 46} ${y + 8}V${y + height - 8}`, '#2c1026', 3, { opacity: 0.5 })) +
  boards
    .map((board) =>
      path(box(x + 6, board - 52, width - 12, 52), {
        fill: lin([
          ['#120418', 0, 0],
          ['#120418', 1, 0.45],
        ]),
      }),
    )
    .join('') +
  boards.map((board, i) => clutter(x + 10, x + width - 10, board + 2, Math.round(x + 7 * i + 3))).join('') +
  boards.map((board) => plank(x - 6, board, width + 12, 15)).join('') +
  plank(x - 12, y - 8, 18, height + 12, 0.15) +
  plank(x + width - 6, y - 8, 18, height + 12, 0.15);

const desk = (x: number, y: number, width: number, floor: number): Svg => {
  const drawers = 3;
  const each3 = (width - 40) / drawers;
  return (
    path(oval(x + width / 2, floor + 4, width * 0.56, 16), { fill: '#12041f', opacity: 0.5 }) +
    plank(x + 14, y + 8, 26, floor - y - 6, 0.25) +
    plank(x + width - 40, y + 8, 26, floor - y - 6, 0.25) +
    path(box(x + 16, y + 10, width - 32, 50, 6), { fill: lin([wood[1], wood[2]]), stroke: INK, 'stroke-width': 5 }) +
    each(drawers, (i) => {
      const left = x + 24 + i * each3;
      return (
        path(box(left, y + 20, each3 - 8, 32, 5), { fill: lin([wood[0], wood[1]]), stroke: INK, 'stroke-width': 3 }) +
        path(oval(left + each3 / 2 - 4, y + 36, 6), { fill: rad(brass, [0.35, 0.3, 0.8]), stroke: INK, 'stroke-width': 2 })
      );
    }) +
    plank(x - 10, y - 2, width + 20, 20)
  );
};

const framed = (x: number, y: number, width: number, height: number, icon: string, tilt: number): Svg =>
  turn(
    tilt,
    x + width / 2,
    y,
    path(box(x, y, width, height, 5), { fill: lin(brass), stroke: INK, 'stroke-width': 4 }) +
      path(box(x + 9, y + 9, width - 18, height - 18, 3), { fill: lin(['#f4e0b8', '#d8b078']), stroke: INK, 'stroke-width': 2 }) +
      at(x + width * 0.18, y + height * 0.16, 1, group({ opacity: 0.75 }, flatNoto(icon, width * 0.64))),
  );

const oilLamp = (x: number, y: number): Svg =>
  halo(x, y, 260, lamp, 0.5) +
  line(`M${x - 30} ${y + 34}H${x + 4}`, INK, 13) +
  line(`M${x - 30} ${y + 34}H${x + 4}`, '#d8942c', 7) +
  path(`M${x - 17} ${y + 24}Q${x - 26} ${y - 10} ${x - 9} ${y - 36}H${x + 9}Q${x + 26} ${y - 10} ${x + 17} ${y + 24}z`, {
    fill: rad(['#ffffff', '#fff0a0', '#f8a83c'], [0.5, 0.62, 0.6]),
    stroke: INK,
    'stroke-width': 4,
  }) +
  path(box(x - 22, y + 22, 44, 13, 5), { fill: lin(brass), stroke: INK, 'stroke-width': 4 }) +
  path(box(x - 12, y - 44, 24, 9, 4), { fill: lin(brass), stroke: INK, 'stroke-width': 3 });

/** The room without its things, with the wall and the floor that go on around it. */
export function study(shape: Shape): Svg {
  const [width, height] = paintedSize(shape);
  const [left, top] = around[shape];
  const room = rooms[shape];
  const [wide, high] = room.size;
  const isLying = shape === 'lying';
  const floor = top + high - (isLying ? 74 : 96);
  const middle = left + wide / 2;
  const hanging = spotsIn(room);
  const knots = random(9);
  const wall =
    path(box(0, 0, width, floor), { fill: lin(['#143048', '#1c5468', '#2c6c70', '#1c4454']) }) +
    each(Math.ceil(width / 58), (i) => line(`M${i * 58} 0V${floor}`, '#0c2438', 4, { opacity: 0.7 })) +
    each(Math.ceil(width / 58), (i) => path(box(i * 58 + 4, 0, 5, floor), { fill: '#ffffff', opacity: 0.07 })) +
    each(40, () => path(oval(knots() * width, knots() * floor, 5, 9), { fill: '#0c2438', opacity: 0.35 }));
  const ground =
    path(box(0, floor, width, height - floor), { fill: lin(['#7a3c24', '#a8582c', '#5c2418']) }) +
    each(21, (i) =>
      line(`M${(width * i) / 20} ${floor}L${middle + (width * (i / 20) - middle) * 2.4} ${height}`, '#4c1c14', 4, { opacity: 0.75 }),
    ) +
    path(oval(middle, floor + 74, wide * 0.4, 62), {
      fill: rad(['#f0785c', '#c8344c', '#7a1844'], [0.5, 0.5, 0.5]),
      stroke: INK,
      'stroke-width': 5,
    }) +
    path(oval(middle, floor + 74, wide * 0.35, 50), { fill: 'none', stroke: '#ffd27a', 'stroke-width': 5, opacity: 0.7 }) +
    path(oval(middle, floor + 74, wide * 0.24, 32), { fill: 'none', stroke: '#ffd27a', 'stroke-width': 3, opacity: 0.6 }) +
    plank(-10, floor - 22, width + 20, 24, 0.2);
  const beam =
    path(box(-10, top - 34, width + 20, 50), { fill: lin(wood), stroke: INK, 'stroke-width': 6 }) +
    each(9, (i) => line(`M${(width * i) / 9 + 20} ${top - 14 + (i % 3) * 8}h${60 + knots() * 60}`, wood[2], 3, { opacity: 0.6 })) +
    room.boards[0].things
      .map((thing: Thing) => {
        const { x, y } = hanging.get(thing)!;
        const rope = left + x + 44;
        return line(`M${rope} ${top + 12}V${top + y + 14}`, INK, 7) + line(`M${rope} ${top + 12}V${top + y + 14}`, '#d8b078', 3);
      })
      .join('');
  const inRoom = isLying
    ? porthole(640, 222, 128) +
      framed(398, 150, 74, 92, 'whale', -4) +
      framed(812, 136, 74, 92, 'world-map', 5) +
      oilLamp(452, 320) +
      oilLamp(830, 320) +
      shelves(2, 14, 382, 470, [128, 254, 380]) +
      shelves(896, 14, 382, 470, [128, 254, 380]) +
      desk(432, 424, 416, high - 40)
    : porthole(350, 262, 118) +
      shelves(0, 140, 208, 276, [270, 402]) +
      shelves(492, 140, 208, 276, [270, 402]) +
      shelves(0, 432, 700, 260, [540, 676]) +
      framed(18, 716, 76, 94, 'whale', -4) +
      framed(604, 716, 76, 94, 'world-map', 5) +
      oilLamp(62, 872) +
      oilLamp(648, 872) +
      desk(100, 826, 500, high - 60);
  const dusk = rad(
    [
      ['#ffb45c', 0, 0.16],
      ['#12041f', 0.62, 0.02],
      ['#12041f', 1, 0.6],
    ],
    [0.5, 0.5, 0.75],
  );
  return wall + ground + at(left, top, 1, inRoom) + beam + path(box(0, 0, width, height), { fill: dusk });
}

/** What stands nearest to the player, and hides a little of the rest. */
export function fern(): Svg {
  const frond = (angle: number, length: number, tone: string) =>
    turn(
      angle,
      120,
      196,
      line(`M120 196Q${120 - length * 0.1} ${196 - length * 0.6} 120 ${196 - length}`, darker(tone, 0.5), 7) +
        each(9, (i) => {
          const y = 196 - (length * (i + 1.6)) / 11;
          const long = 30 * Math.sin(((i + 1.4) / 11) * Math.PI) + 8;
          const leaf = (side: number) =>
            path(
              `M120 ${y}Q${120 + side * long * 0.6} ${y - 20} ${120 + side * long} ${y - 10}Q${120 + side * long * 0.6} ${y + 4} 120 ${y + 5}z`,
              {
                fill: lin([lighter(tone, 0.25), tone]),
                stroke: darker(tone, 0.6),
                'stroke-width': 2,
              },
            );
          return leaf(-1) + leaf(1);
        }),
    );
  return group(
    { filter: shadow(6, 6, 0.4) },
    frond(-62, 120, '#146448') +
      frond(58, 128, '#146448') +
      frond(-34, 150, '#1c8c54') +
      frond(32, 150, '#1c8c54') +
      frond(0, 176, '#34b464'),
  );
}

/** Hangs over an edge, and over what stands below it. */
export function ivy(): Svg {
  const next = random(3);
  const leaf = (x: number, y: number, size: number, angle: number) =>
    turn(
      angle,
      x,
      y,
      path(
        `M${x} ${y - size}Q${x + size} ${y - size * 0.5} ${x + size * 0.5} ${y + size * 0.4}L${x} ${y + size}L${x - size * 0.5} ${y + size * 0.4}Q${x - size} ${y - size * 0.5} ${x} ${y - size}z`,
        { fill: lin(['#6cc85c', '#1c7c48']), stroke: '#0c3c30', 'stroke-width': 2 },
      ),
    );
  const vine = (x: number, length: number) =>
    line(`M${x} 4Q${x + 12} ${length / 2} ${x - 4} ${length}`, '#1c5c38', 4) +
    each(Math.round(length / 13), (i) => leaf(x + (i % 2 ? 10 : -9) + next() * 4, 10 + i * 13, 9 + next() * 4, i % 2 ? -50 : 50));
  return group({ filter: shadow(4, 4, 0.45) }, vine(22, 62), vine(52, 96), vine(84, 52), vine(116, 78), vine(142, 44));
}

/** Light that falls through the window, in which dust would dance. */
export const moonlight = (): Svg =>
  group(
    { filter: blur(10) },
    path(
      poly([
        [60, 0],
        [200, 0],
        [330, 420],
        [10, 420],
      ]),
      {
        fill: lin([
          ['#b8d0ff', 0, 0.34],
          ['#b8d0ff', 1, 0],
        ]),
      },
    ),
  );

/** A magnifying glass over a question, on a field of 256: the feature's own mark. */
export const lens = (): Svg =>
  turn(
    45,
    128,
    128,
    path(box(108, 176, 40, 92, 18), { fill: lin(['#f0785c', '#a81c40', '#5c0c34'], [0, 0, 1, 0]), stroke: INK, 'stroke-width': 12 }),
  ) +
  path(oval(112, 112, 92), { fill: rad(brass, [0.35, 0.3, 0.85]), stroke: INK, 'stroke-width': 12 }) +
  path(oval(112, 112, 68), { fill: rad(['#e8fbff', '#7ad0f0', '#1c5cb0'], [0.4, 0.32, 0.8]), stroke: INK, 'stroke-width': 8 }) +
  at(62, 62, 0.39, group({ filter: outlined(6, INK) }, flatNoto('old-key', 256))) +
  path('M62 92Q74 58 108 54Q84 70 76 100z', { fill: '#ffffff', opacity: 0.85 });

/** The file of a case, tied with a ribbon, on a field of 256. */
export const caseFile = (): Svg =>
  group(
    { filter: shadow(7, 6, 0.5) },
    path('M24 54Q24 40 38 40H96L116 62H218Q232 62 232 76V210Q232 224 218 224H38Q24 224 24 210z', {
      fill: lin(['#f0c878', '#b8782c']),
      stroke: INK,
      'stroke-width': 10,
    }) +
      path(box(44, 76, 168, 126, 4), { fill: lin(['#fffbe8', '#f0dcb0']), stroke: INK, 'stroke-width': 5 }) +
      path('M18 104Q18 94 28 94H228Q238 94 238 104V214Q238 226 226 226H30Q18 226 18 214z', {
        fill: lin(['#ffdc90', '#d8943c', '#94541c']),
        stroke: INK,
        'stroke-width': 10,
      }) +
      path(box(18, 148, 220, 20), { fill: lin(['#ff6a7a', '#b81438']), stroke: INK, 'stroke-width': 5 }) +
      path(oval(128, 158, 25), { fill: rad(['#ff9c8c', '#e0284c', '#8a0c34'], [0.4, 0.3, 0.8]), stroke: INK, 'stroke-width': 7 }) +
      at(112, 142, 0.125, flatNoto('anchor', 256)),
  );

/** Behind the popups of a case: the same wood and lamplight. */
export const planks = (width: number, height: number): Svg =>
  path(box(0, 0, width, height, 26), { fill: lin([mix(wood[0], lamp, 0.2), wood[1], wood[2]]), stroke: INK, 'stroke-width': 8 }) +
  within(
    box(4, 4, width - 8, height - 8, 22),
    each(Math.ceil(height / 74), (i) => line(`M0 ${74 * (i + 1)}H${width}`, '#3c1414', 5, { opacity: 0.6 })),
    each(Math.ceil(height / 74), (i) => path(box(0, 74 * i + 4, width, 5), { fill: '#ffe0a0', opacity: 0.22 })),
  ) +
  path(box(9, 9, width - 18, height - 18, 19), { fill: 'none', stroke: '#f0b43c', 'stroke-width': 5 });
