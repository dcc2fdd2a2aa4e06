import { COLOURS } from '../../../../assets/draw/colours.ts';
import { glint, halo, rays } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Stop, type Svg } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const bronze = ['#ffd8ac', '#d87c3c', '#7c3414'];
const silver = ['#ffffff', '#b8c6e0', '#586888'];
const stone = ['#ffffff', '#ece4f6', '#a898c8'];
const leaf = ['#d8f078', '#5cb83a', '#1c7a34'];

const mirrored = 'translate(256 0) scale(-1 1)';
/** On both sides of the middle of a field of 256. */
const twice = (piece: Piece): Piece[] => [piece, { ...piece, transform: `${mirrored} ${piece.transform ?? ''}`.trim() }];

/** Two branches round a cup, their leaves in turn to the left and right. */
const laurel = (): Piece[] =>
  [0, 1, 2, 3, 4, 5, 6, 7, 8].flatMap((i) => {
    const along = `rotate(${-(18 + i * 17)} 128 116) rotate(${i % 2 ? 30 : -30} 128 12)`;
    return twice({ d: oval(128, 12, 21, 9), c: leaf, soft: 2, seam: 4, transform: along });
  });
const branches = () => line('M104 14A104 104 0 0 0 104 218M152 14A104 104 0 0 1 152 218', '#1c5a2c', 7);

/** A cup on a field of 256. From 1 to 5 its metal is nobler, and it gets a wreath and jewels. */
export function trophy(grade: number): Svg {
  const metal: readonly Stop[] = grade === 1 ? bronze : grade === 2 ? silver : METAL;
  const cup: Piece[] = [
    ...twice({ d: 'M82 58C26 46 24 122 92 134L88 116C52 106 54 74 84 80z', c: metal, soft: 4, seam: 5 }),
    { d: box(117, 146, 22, 40, 5), c: metal, soft: 4, seam: 5 },
    {
      d: 'M70 42Q128 56 186 42C188 108 170 152 128 158C86 152 68 108 70 42z',
      c: metal,
      soft: 7,
      seam: 6,
      gloss: ['M86 62Q98 66 104 66C102 96 106 120 116 138C94 126 86 98 86 62z'],
    },
    { d: oval(128, 44, 59, 11), c: ['#a85406', '#6c2c04'], seam: 5 },
    { d: 'M92 180H164L172 198H84z', c: metal, soft: 3, seam: 4 },
    { d: box(74, 196, 108, 30, 7), c: grade > 3 ? COLOURS.red.slice(0, 3) : ['#9a6ad8', '#5a2ca0', '#2c1060'], soft: 4, seam: 5 },
  ];
  const emblem = solid(
    [{ d: star(128, 100, 5, 30, 14), c: grade > 4 ? COLOURS.red.slice(0, 3) : ['#fffbe0', '#ffe890', '#f0b030'], soft: 2 }],
    { line: 5, drop: false },
  );
  return (
    (grade > 4 ? rays(128, 108, 126, 14, '#fff0a0', 0.55) : '') +
    (grade > 3 ? branches() + solid(laurel(), { line: 7 }) : '') +
    solid(cup) +
    emblem +
    glint(168, 64, grade > 2 ? 20 : 13)
  );
}

/** A hall with a cup before it. */
export const logo = (): Svg => at(0, -14, 1, noto('classical-building')) + at(62, 84, 0.66, trophy(3));

/** The greatest cup on its pedestal, on a field of 336. */
export const hero = (): Svg =>
  solid(
    [
      { d: box(112, 246, 112, 66, 3), c: stone, soft: 4 },
      { d: box(92, 222, 152, 28, 8), c: stone, soft: 4, seam: 5 },
      { d: box(84, 302, 168, 28, 8), c: stone, soft: 4, seam: 5 },
    ],
    { line: 12 },
  ) +
  each(4, (i) => line(`M${132 + i * 24} 258V296`, '#b8a8d4', 5)) +
  at(24, -12, 1.125, trophy(5));

const arch = (x: number, y: number, width: number, height: number) =>
  `M${x} ${y + height}V${y + width / 2}a${width / 2} ${width / 2} 0 0 1 ${width} 0V${y + height}z`;

/** Where a cup stands in the wall. */
export const niche = (width: number, height: number): Svg =>
  path(arch(6, 4, width - 12, height - 16), { fill: lin(['#2a0620', '#6a1438']), stroke: '#ffcf6a', 'stroke-width': 4 }) +
  path(box(0, height - 14, width, 13, 5), { fill: lin(stone), stroke: '#43082c', 'stroke-width': 3 });

const pillar = (x: number, height: number): Svg =>
  path(box(x - 18, 66, 36, height), { fill: lin(['#fff4e8', '#d8b8c8', '#9a6a8c'], [0, 0, 1, 0]), opacity: 0.55 }) +
  each(3, (i) => line(`M${x - 9 + i * 9} 84V${height + 60}`, '#8a4a70', 2, { opacity: 0.5 })) +
  path(box(x - 26, 52, 52, 18, 5), { fill: lin(['#ffe9a0', '#e09a2c']), opacity: 0.7 });

/** Lit niches between pillars, below a curtain. */
export function hallArch(width: number, height: number): Svg {
  const bay = width / 6;
  return (
    path(box(0, 0, width, height), { fill: lin(['#a82048', '#5c0c34', '#2c0620']) }) +
    each(
      6,
      (i) =>
        path(arch(i * bay + 30, 70, bay - 60, height), { fill: lin(['#3c0828', '#1c0414']) }) +
        halo((i + 0.5) * bay, 150, 60, '#ffd88a', 0.35),
    ) +
    each(7, (i) => pillar(i * bay, height)) +
    each(9, (i) =>
      path(`M${(i * width) / 9} 0h${width / 9}q${-width / 18} 74 ${-width / 9} 0z`, {
        fill: lin(['#ff5a78', '#a4123c']),
        stroke: '#ffcf6a',
        'stroke-width': 3,
      }),
    )
  );
}

/** The striped roof of the market. */
export function stall(width: number, height: number): Svg {
  const stripe = width / 16;
  return (
    path(box(0, 0, width, height), { fill: lin(['#7a54c0', '#3c2474', '#22124c']) }) +
    each(16, (i) =>
      path(`M${i * stripe} 0h${stripe}v46a${stripe / 2} ${stripe / 2} 0 0 1 ${-stripe} 0z`, {
        fill: lin(i % 2 ? ['#ffffff', '#d8c8ec'] : ['#ff6a84', '#c01c48']),
      }),
    )
  );
}
