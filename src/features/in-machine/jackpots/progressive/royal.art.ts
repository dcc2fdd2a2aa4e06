/** A king's treasure: crowns, golden curtains, jewelled wheels. Whatever has to do with jackpots is made of it. */

import { COLOURS, darker, FRAME, INK, lighter, type Tones } from '../../../../../assets/draw/colours.ts';
import { GOLD } from '../../../../../assets/draw/letters.ts';
import { bevel, glint, shadow } from '../../../../../assets/draw/light.ts';
import { box, oval, type Point, poly, ring } from '../../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../../assets/draw/solid.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Stop, type Svg, turn } from '../../../../../assets/draw/svg.ts';
import { gems } from '../../../../../assets/draw/symbols/gems.ts';
import { metalEdge } from '../../../../../assets/draw/ui/surfaces.ts';

const jewel = (x: number, y: number, r: number, c: Tones): Piece => ({
  d: oval(x, y, r),
  c,
  round: true,
  seam: 5,
  soft: 2,
  gloss: [oval(x - r * 0.3, y - r * 0.4, r * 0.3, r * 0.2)],
});
const [red, blue, green] = [COLOURS.red, COLOURS.blue, COLOURS.green].map((tones) => tones.slice(0, 3) as unknown as Tones) as [
  Tones,
  Tones,
  Tones,
];

/** On a field of 256 × 210. */
export const crown = (): Svg =>
  solid(
    [
      { d: 'M44 96C70 40 186 40 212 96L200 160H56z', c: ['#f2506a', '#b8103c', '#6a0428'] },
      { d: 'M22 58L66 108L92 34L128 96L164 34L190 108L234 58L212 168H44z', c: GOLD, soft: 6, seam: 5 },
      { d: 'M42 154Q128 178 214 154L210 194Q128 216 46 194z', c: ['#fff6b8', '#ffc933', '#c86a06'], soft: 5, seam: 6 },
      ...(
        [
          [22, 52, red],
          [92, 28, blue],
          [164, 28, blue],
          [234, 52, red],
        ] as const
      ).map(([x, y, c]) => jewel(x, y, 14, c)),
      jewel(128, 186, 17, red),
      jewel(84, 181, 11, green),
      jewel(172, 181, 11, green),
      jewel(128, 126, 13, blue),
    ],
    { line: 14 },
  ) + glint(178, 62, 26);

/** One half of a curtain of gold, gathered at the outer edge. 480 × 720. */
export const curtain = (): Svg => {
  const [width, height, folds] = [480, 720, 8];
  const edge = (part: number, y: number) => {
    // Drawn aside: wide above, tied at two thirds, loose below.
    const tied = Math.exp(-(((y / height - 0.66) / 0.2) ** 2));
    const open = Math.min(1, y / height / 0.66);
    return part * width * (1 - 0.3 * open ** 2 - 0.38 * tied);
  };
  const rows = Array.from({ length: 25 }, (_, i) => (i * height) / 24);
  const fold = (i: number) => {
    const [from, to] = [i / folds, (i + 1) / folds];
    return poly([...rows.map((y): Point => [edge(from, y), y]), ...rows.toReversed().map((y): Point => [edge(to, y), y])]);
  };
  const cloth = (i: number): readonly Stop[] => {
    const shade = i % 2 ? 0.1 : 0;
    return [darker('#8a3c04', shade), '#d98a10', '#ffd95c', '#f4a81c', darker('#a85406', shade)];
  };
  const all = poly([...rows.map((y): Point => [0, y]), ...rows.toReversed().map((y): Point => [edge(1, y), y])]);
  const hem = rows.map((y, i) => `${i ? 'L' : 'M'}${n(edge(0.985, y))} ${n(y)}`).join('');
  return (
    path(all, { fill: '#a85406', filter: shadow(4, 14, 0.6) }) +
    each(folds, (i) => path(fold(i), { fill: lin(cloth(i), [0, 0, 1, 0]) })) +
    line(hem, '#7a0430', 20) +
    line(hem, '#e42850', 12) +
    line(hem, '#ffe25a', 3) +
    at(
      edge(0.5, 476) - 96,
      452,
      1,
      path(box(-10, 0, 212, 40, 18), { fill: lin(['#ff6a7c', '#c4103c', '#6a0428']), stroke: INK, 'stroke-width': 5, filter: bevel(4) }),
      path(box(-4, 15, 200, 9, 4), { fill: '#ffe25a' }),
    )
  );
};

/** Scallops that hang above the curtain. Stretches sideways by whole ones: 160 × 110. */
export const valance = (): Svg => {
  const d = 'M0 0H160V62Q80 118 0 62z';
  return (
    path(d, { fill: lin(['#7a0430', '#d8183e', '#f2506a', '#a00c34']), filter: shadow(4, 6, 0.5) }) +
    each(5, (i) => path(`M${16 + i * 32} 0Q${60 + i * 10} 50 80 88Q${64 + i * 10} 40 ${26 + i * 32} 0z`, { fill: '#fff', opacity: 0.1 })) +
    line('M0 62Q80 118 160 62', '#8a4206', 13) +
    line('M0 62Q80 118 160 62', '#ffcf3f', 8) +
    each(9, (i) => {
      const x = 8 + i * 18;
      const y = 66 + 24 * (1 - ((x - 80) / 80) ** 2);
      return path(box(x - 4, y, 8, 20, 4), { fill: lin(['#fff6b8', '#ffb91f', '#a85406']) });
    }) +
    path(box(0, 0, 160, 12), { fill: lin(FRAME) })
  );
};

/** Two links of gold, one seen from the front and one from its edge. Goes on upwards and downwards: 26 × 70. */
export const chain = (): Svg => {
  const front = box(6, 10, 14, 34, 7);
  const edge = (y: number) => box(10, y, 6, 34, 3);
  return (
    line(front, INK, 10) +
    line(front, lin(FRAME), 5) +
    [-24, 46]
      .map((y) => path(edge(y), { fill: lin(['#fff6b8', '#ffb91f', '#a85406'], [0, 0, 1, 0]), stroke: INK, 'stroke-width': 3 }))
      .join('')
  );
};

/** What each pool is made of, from the lightest to the darkest tone. */
export const poolTones = {
  minor: ['#7df0b0', '#0fa058', '#03502e'],
  major: ['#8fd4ff', '#1c6cf0', '#08257e'],
  grand: ['#ffb36a', '#f0600c', '#7c2002'],
  super: ['#ff8c9c', '#e4103c', '#6a0424'],
} as const satisfies Record<string, Tones>;

/** An enamelled plate in a gold frame, as wide as it must be. */
export const plate = (tones: Tones): Svg => {
  const d = box(4, 4, 112, 40, 13);
  return (
    ink(d, 8, { filter: shadow(3, 3, 0.5) }) +
    path(d, { fill: lin(tones) }) +
    path(box(9, 7, 102, 14, 9), { fill: '#fff', opacity: 0.24 }) +
    line(d, lin(FRAME), 5) +
    line(d, '#fff6b8', 1.2, { opacity: 0.8 })
  );
};

const [middle, outer] = [300, 286];
const cut = (count: number, from: number, radius = outer): string => {
  const corner = (turn: number) => {
    const angle = ((turn / count) * 360 - 90) * (Math.PI / 180);
    return `${n(middle + radius * Math.cos(angle))} ${n(middle + radius * Math.sin(angle))}`;
  };
  return `M${middle} ${middle}L${corner(from - 0.5)}A${radius} ${radius} 0 0 1 ${corner(from + 0.5)}z`;
};

/** The disc of a wheel, 600 wide. The first sector's middle is at the top; colours come in turn. */
export const disc = (count: number, colours: readonly Tones[]): Svg =>
  path(oval(middle, middle, outer), { fill: '#3a0a1c' }) +
  each(count, (i) => {
    const [, full, dark] = colours[i % colours.length]!;
    return turn((360 * i) / count, middle, middle, path(cut(count, 0), { fill: lin([lighter(full, 0.15), full, dark]) }));
  }) +
  each(count, (i) =>
    turn((360 * (i + 0.5)) / count, middle, middle, path(box(middle - 1.6, 14, 3.2, 210), { fill: lin(['#fff6b8', '#d98a10']) })),
  ) +
  path(oval(middle, middle, outer), {
    fill: rad([
      ['#fff', 0, 0.32],
      ['#fff', 0.55, 0],
      ['#1a0208', 0.86, 0],
      ['#1a0208', 1, 0.5],
    ]),
  });

/** Round the disc: gold with a jewel every thirty degrees. */
export const rim = (): Svg =>
  metalEdge(oval(middle, middle, 290), 24) +
  each(12, (i) => {
    const [x, y] = ring(middle, middle, 12, 290)[i]!;
    const [light, full, dark] = i % 2 ? green : red;
    return ink(oval(x, y, 9), 4) + path(oval(x, y, 8), { fill: rad([light, full, dark], [0.36, 0.28, 0.85]) });
  });

/** What a wheel stands on, from its axle down to the stage: 560 × 520. */
export const stand = (): Svg =>
  solid([{ d: box(110, 292, 340, 30, 8), c: ['#fff0a0', '#ffbe1c', '#b85a04'], soft: 4 }], { line: 9 }) +
  solid(
    ['M236 0H280L66 520H10z', 'M280 0H324L550 520H494z'].map((d) => ({ d, c: red, soft: 6 })),
    { line: 9 },
  );

export const hub = (): Svg =>
  ink(oval(100, 100, 92), 8, { filter: shadow(6, 8, 0.6) }) +
  path(oval(100, 100, 92), { fill: lin(GOLD), filter: bevel(6) }) +
  path(oval(100, 100, 72), { fill: rad(['#ff6a7c', '#c4103c', '#5a0420'], [0.4, 0.3, 0.8]), stroke: '#8a4206', 'stroke-width': 3 }) +
  at(47, 54, 0.42, crown());

/** Hangs from the rim, and is pushed aside by its pegs. Turns round its upper end. */
export const ticker = (): Svg =>
  solid(
    [
      { d: 'M14 30C14 6 66 6 66 30L40 104z', c: ['#fff6b8', '#ffc21f', '#b85a04'], soft: 5 },
      { d: oval(40, 32, 13), c: red, round: true, seam: 5, soft: 2 },
    ],
    { line: 10 },
  );

/** The light on the chosen sector: a bright wedge of one sector. */
export const beam = (count: number): Svg =>
  path(cut(count, 0), {
    fill: lin([
      ['#fffbd0', 0, 0.85],
      ['#ffe25a', 0.6, 0.4],
      ['#ffe25a', 1, 0],
    ]),
  }) + line(cut(count, 0, 280), '#fff6b8', 5);

/** Sign of a pool: its gem in a gold setting, on a field of 128. */
export const emblem = (tones: Tones, gem: keyof typeof gems): Svg =>
  ink(oval(64, 64, 54), 8, { filter: shadow(4, 4, 0.5) }) +
  path(oval(64, 64, 54), { fill: lin(GOLD), filter: bevel(4) }) +
  path(oval(64, 64, 43), { fill: rad(tones, [0.4, 0.3, 0.8]), stroke: '#8a4206', 'stroke-width': 2.5 }) +
  at(31, 31, 0.26, gems[gem]());

/** Velvet with a damask of small crowns, behind everything. */
export const velvet = (): Svg =>
  path(box(0, 0, 140, 140), { fill: '#fff', opacity: 0 }) +
  each(2, (i) => group({ opacity: 0.5 }, path(`M${20 + i * 70} ${42 + i * 70}l8 14l10 -20l10 20l8 -14l-5 28h-26z`, { fill: '#fff' })));
