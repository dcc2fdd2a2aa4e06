import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Stop, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const steel = ['#f4faff', '#a8bcd0', '#4c6480'];
const red = ['#ff9a8c', '#e8202c', '#80081c'];

/** Black and white squares in so many columns and rows. */
const chequers = (x: number, y: number, columns: number, rows: number, size: number): Svg =>
  path(box(x, y, columns * size, rows * size), { fill: '#ffffff' }) +
  each(columns * rows, (i) => {
    const [column, row] = [i % columns, Math.floor(i / columns)];
    return (column + row) % 2 ? '' : path(box(x + column * size, y + row * size, size, size), { fill: '#182030' });
  });

/** A racing car on its piece of track, before the finishing flag, on a field of 256. */
export const racer = (): Svg =>
  halo(128, 130, 112, '#ffe27a', 0.7, 70) +
  solid(
    [
      { d: oval(128, 226, 126, 28), c: ['#ff8c7c', '#e8202c', '#8c0c20'], soft: 3 },
      { d: oval(128, 222, 110, 20), c: ['#7c8ca0', '#4c586c', '#2c3444'], soft: 3, seam: 4 },
    ],
    { line: 8 },
  ) +
  line('M110 70L128 218', INK, 16) + // the flag's own pole would end in the air
  line('M110 70L128 216', '#c4b8d4', 7) +
  at(86, -6, 0.66, noto('chequered-flag')) +
  at(12, 20, 0.9, noto('racing-car')) +
  glint(52, 128, 14);

/** A board of pachinko with pins, cups and so many balls. The last one burns. */
export function board(grade: number): Svg {
  const tones = [steel, ['#a8e8ff', '#2c90f0', '#103c9c'], METAL][grade - 1]!;
  const pins = each(13, (i) => {
    const [row, place] = i < 4 ? [0, i] : i < 9 ? [1, i - 4] : [2, i - 9];
    return path(oval(row === 1 ? 60 + place * 34 : 77 + place * 34, 92 + row * 34, 5), { fill: '#ffe9a0' });
  });
  const pieces: Piece[] = [
    { d: box(24, 20, 208, 216, 26), c: tones as readonly Stop[], soft: 8 },
    { d: box(44, 40, 168, 176, 14), c: grade === 3 ? ['#c01c50', '#500a3c'] : ['#2c3c78', '#101838'], seam: 5 },
  ];
  const balls = each(grade * 2 + 1, (i) => {
    const [x, y] = [64 + ((i * 53) % 130), 60 + ((i * 47) % 104)];
    return (
      path(oval(x, y, 13), { fill: grade === 3 ? '#ffc22c' : '#e8f4ff', stroke: '#2b0a3d', 'stroke-width': 3 }) + glint(x - 4, y - 5, 5)
    );
  });
  const cups = each(4, (i) =>
    path(box(48 + i * 41, 188, 37, 26, 5), { fill: lin(['#ffe45c', '#e8720c']), stroke: '#2b0a3d', 'stroke-width': 3 }),
  );
  return (grade === 3 ? halo(128, 128, 126, '#ff9a2c', 0.9) : '') + solid(pieces) + pins + balls + cups + glint(60, 44, 16);
}

/** The block that a winner stands on, 236 wide. */
export function podium(isGold: boolean): Svg {
  const [side, top]: Stop[][] = isGold
    ? [
        ['#ffd84a', '#e88a0c', '#8c3a04'],
        ['#fffbd0', '#ffd23c'],
      ]
    : [
        ['#7c9cb8', '#3c5470', '#1a2a40'],
        ['#eaf4ff', '#a8c0d8'],
      ];
  return (
    solid(
      [
        { d: 'M14 44H222V148H14z', c: side!, soft: 5 },
        { d: 'M34 14H202L222 46H14z', c: top!, soft: 3, seam: 5 },
      ],
      { line: 8 },
    ) + chequers(18, 128, 25, 2, 8)
  );
}

export const wheel = (): Svg =>
  solid([
    { d: oval(128, 128, 112), c: ['#5a6474', '#283040', '#0c1220'], soft: 8 },
    { d: oval(128, 128, 66), c: steel, soft: 6, seam: 6 },
    { d: oval(128, 128, 22), c: red, soft: 4, seam: 5 },
  ]) +
  each(5, (i) => turn(i * 72, 128, 128, line('M128 100V72', '#2b3c54', 13))) +
  glint(92, 66, 18);

/** A stopwatch that has run down, before a lowered barrier. */
export const timesUp = (): Svg => halo(128, 128, 118, '#ff6a5c', 0.7) + at(0, 0, 1, noto('stopwatch'));

/** Stands full of people over a bend with kerbs. */
export function circuit(width: number, height: number): Svg {
  const chance = random(17);
  const [stands, lawn] = [height * 0.34, height * 0.52];
  const crowd = ['#ff6a5c', '#ffd23c', '#5cc8ff', '#ffffff', '#a8e85c'];
  const kerbs = Math.ceil(width / 40);
  return (
    path(box(0, 0, width, height), { fill: lin(['#2c8ce8', '#a8e0ff', '#e8f8ff'], [0, 0, 0, 0.6]) }) +
    each(5, (i) => path(oval(i * 260 + 60, 50 + (i % 3) * 26, 90, 20), { fill: '#ffffff', opacity: 0.7 })) +
    path(box(0, stands - 70, width, 190), { fill: lin(['#4c6484', '#24344c']) }) +
    each(420, (i) => path(oval(chance() * width, stands - 54 + Math.floor(chance() * 6) * 20, 6), { fill: crowd[i % 5]! })) +
    path(box(0, lawn, width, height - lawn), { fill: lin(['#5cc83c', '#1c7a34']) }) +
    path(`M0 ${lawn + 70}Q${width / 2} ${lawn + 10} ${width} ${lawn + 90}V${height}H0z`, { fill: lin(['#5c6878', '#2c3444']) }) +
    each(kerbs, (i) => {
      const curve = (x: number) => lawn + 70 - 100 * (x / width) * (1 - x / width) + 20 * (x / width);
      const [left, right] = [i * 40, i * 40 + 41];
      const d = poly([
        [left, curve(left) - 8],
        [right, curve(right) - 8],
        [right, curve(right) + 8],
        [left, curve(left) + 8],
      ]);
      return path(d, { fill: i % 2 ? '#ffffff' : '#e8202c' });
    })
  );
}

/** A strip of the finishing line. */
export const finishLine = (width: number): Svg => chequers(0, 0, Math.ceil(width / 14), 2, 14);
