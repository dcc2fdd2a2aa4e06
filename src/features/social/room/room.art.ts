/** A terrace above the harbour: a wooden floor under strings of lamps, with a fountain, plants, and the machines along the balustrade. */

import { darker, lighter, mix } from '../../../../assets/draw/colours.ts';
import { bevel, glint, halo } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, type Point, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, group, lin, line, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';
import { farEnd, pointOf } from './plan.ts';

/**
 * Turns a floor position in cells into a point of the picture. `up` is subtracted because y grows
 * downwards: the far corner lies at 750, 300, and 98 above it is 750, 202. A negative `up` goes
 * below the floor, as the terrace's edge does with -44.
 */
const on = (column: number, row: number, up = 0): Point => {
  const { x, y } = pointOf(column, row);
  return [x, y - up];
};
/**
 * A rectangle of the floor, given in cells. Its corners go round in order, so the outline doesn't
 * cross itself.
 */
const quad = (column: number, row: number, width: number, depth: number) =>
  poly([on(column, row), on(column + width, row), on(column + width, row + depth), on(column, row + depth)]);
const INK = '#2b0a3d';

/** Planks that run to the lower right, with a mosaic in the middle and a runner along the machines. */
function floor(): Svg {
  // The fixed seed gives the same planks at each drawing. Every plank draws twice, first its shade
  // and then its joint, so one more draw in between would change all that follow.
  const chance = random(21);
  const outline = quad(0, 0, farEnd, farEnd);
  // Four planks to a row, each a quarter of a cell deep: plank 5 starts at row 1.25.
  const planks = each(farEnd * 4, (i) => {
    const shade = ['#f0b070', '#e8a464', '#f6ba7c', '#e29a5a'][Math.floor(chance() * 4)]!;
    // Keeps the joint at least one column away from either end of the plank.
    const cut = 1 + chance() * (farEnd - 2);
    // The first two points are the plank's upper edge, the other two its joint across.
    const [a, b, c, d] = [on(0, i / 4), on(farEnd, i / 4), on(cut, i / 4), on(cut, (i + 1) / 4)];
    return (
      path(quad(0, i / 4, farEnd, 0.25), { fill: shade }) +
      line(`M${a[0]} ${a[1]}L${b[0]} ${b[1]}M${c[0]} ${c[1]}L${d[0]} ${d[1]}`, '#a85c34', 1.6, { opacity: 0.55 })
    );
  });
  // Each inner line is inset by the same amount on both sides, so width and depth shrink by twice
  // that: 0.1 in from the edge leaves 0.2 less.
  const runner = (c: number, r: number, w: number, d: number) =>
    path(quad(c, r, w, d), { fill: '#c8284c' }) +
    line(quad(c + 0.1, r + 0.1, w - 0.2, d - 0.2), '#ffcf6a', 4) +
    line(quad(c + 0.2, r + 0.2, w - 0.4, d - 0.4), '#ff7a7a', 2);
  // The same point as fountainFoot in the plan, so the mosaic lies round the fountain. Whoever
  // moves one has to move the other.
  const [mx, my] = on(6, 5);
  // Half as high as wide, like a cell, so a circle looks flat on the floor.
  const ringOf = (r: number) => oval(mx, my, r, r / 2);
  // From the largest to the smallest: each disc covers the middle of the one before and leaves a
  // rim of it, 8 units of the brown one and 16 of the cream one.
  const mosaic =
    path(ringOf(214), { fill: '#8a4a2c', opacity: 0.45 }) +
    path(ringOf(206), { fill: '#fff0d0' }) +
    path(ringOf(190), { fill: '#18a0a8' }) +
    each(24, (i) => {
      const a = (i / 24) * 2 * Math.PI;
      // `by` turns the point a little away from the tile's own angle. Tiles are 15° apart, and
      // 0.12 to each side makes about 14° of width, so neighbours come close without touching.
      const point = (r: number, by: number): Point => [mx + r * Math.cos(a + by), my + (r / 2) * Math.sin(a + by)];
      return path(poly([point(186, 0), point(150, 0.12), point(116, 0), point(150, -0.12)]), { fill: i % 2 ? '#ffd86a' : '#fff6e0' });
    }) +
    line(ringOf(110), '#fff0d0', 6);
  // The two front edges are painted first, then the floor on top. Planks, runners and mosaic are
  // cut off at the outline, and the outline is drawn last to cover the cut.
  return (
    // the terrace's edge, seen from the front
    path(poly([on(0, farEnd), on(farEnd, farEnd), on(farEnd, farEnd, -44), on(0, farEnd, -44)]), { fill: lin(['#c87848', '#7a3c3c']) }) +
    path(poly([on(farEnd, 0), on(farEnd, farEnd), on(farEnd, farEnd, -44), on(farEnd, 0, -44)]), { fill: lin(['#9a5040', '#5a2440']) }) +
    each(20, (i) => {
      // A lamp in the middle of every half cell, from 0.25 to 9.75, and halfway down the edge,
      // which is 44 high.
      const [x, y] = on(i / 2 + 0.25, farEnd, -22);
      const [x2, y2] = on(farEnd, i / 2 + 0.25, -22);
      return path(oval(x, y, 4, 5) + oval(x2, y2, 4, 5), { fill: '#ffe27a' });
    }) +
    within(outline, planks, runner(1, 1, 9, 1), runner(1, 1, 1, 8.6), mosaic) +
    line(outline, '#ffe0a8', 5) +
    line(outline, INK, 2)
  );
}

/** A low wall with arches, and posts that carry the lamps. `side`: it stands along the columns or along the rows. */
function balustrade(side: 'columns' | 'rows'): Svg {
  // Lets the code below describe one wall by its length and height; the side decides whether that
  // length runs along the columns or the rows.
  const point = (along: number, up: number): Point => (side === 'columns' ? on(along, 0, up) : on(0, along, up));
  const tones = side === 'columns' ? ['#fff4e4', '#e8c8b8'] : ['#ffe8d4', '#d4a8a8'];
  const wall = poly([point(0, 0), point(farEnd, 0), point(farEnd, 84), point(0, 84)]);
  // Starts at 80 while the wall reaches 84, so the two overlap and no gap can show between them.
  const rail = poly([point(0, 80), point(farEnd, 80), point(farEnd, 98), point(0, 98)]);
  const arches = each(farEnd * 2, (i) => {
    // Two arches to a cell, each with a margin of 0.12 on both sides: the fourth runs from 1.62 to
    // 1.88.
    const [a, b] = [i / 2 + 0.12, i / 2 + 0.38];
    const [p, q, r, s] = [point(a, 14), point(b, 14), point(b, 54), point(a, 54)];
    // The point that pulls the curve, not its top. The arch passes halfway between 54 and 76, so
    // it is 65 high in the middle.
    const [tx, ty] = point((a + b) / 2, 76);
    return path(`M${p}L${q}L${r}Q${tx} ${ty} ${s}z`, { fill: side === 'columns' ? '#7a4c8c' : '#5c3474', opacity: 0.75 });
  });
  const post = (along: number) => {
    const [x, y] = point(along, 0);
    return solid(
      [
        { d: box(x - 9, y - 262, 18, 264, 5), c: ['#fff8ec', '#f0cfa8', '#b87c6c'], soft: 2, dir: [0, 0, 1, 0] },
        { d: box(x - 14, y - 14, 28, 18, 5), c: ['#ffe9b0', '#e8a850', '#a8602c'], soft: 2 },
        { d: box(x - 14, y - 272, 28, 16, 5), c: ['#ffe9b0', '#e8a850', '#a8602c'], soft: 2 },
      ],
      { line: 5, drop: false },
    );
  };
  // The rail is painted over the arches and the posts over both. Their places are where the spans
  // of lamps end, so the two lists have to agree.
  return (
    path(wall, { fill: lin(tones), stroke: INK, 'stroke-width': 4, 'stroke-linejoin': 'round' }) +
    arches +
    path(rail, { fill: lin(['#fffaf0', '#f4cfa0']), stroke: INK, 'stroke-width': 3.5, 'stroke-linejoin': 'round' }) +
    [farEnd, 6.6, 3.3].map(post).join('')
  );
}

/** Lamps on a line that hangs between the posts. */
function lamps(side: 'columns' | 'rows'): Svg {
  // At a height of 258 the line ends inside the cap of a post, which reaches from 256 to 272.
  const point = (along: number): Point => (side === 'columns' ? on(along, 0, 258) : on(0, along, 258));
  const colours = ['#ffd84a', '#ff7a9c', '#7ae8ff', '#a8f06a'];
  return [0, 3.3, 6.6]
    .map((from, span) => {
      // The last span goes to the end of the floor, since 6.6 + 3.3 would stop at 9.9.
      const [a, b] = [point(from), point(from === 6.6 ? farEnd : from + 3.3)];
      const sag = 54;
      // The last factor is 0 at both ends and 1 in the middle, so a lamp there hangs the full 54
      // below the straight line.
      const hang = (t: number): Point => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t + sag * 4 * t * (1 - t)];
      // The curve's control point lies twice the sag below, because such a curve comes only
      // halfway to it. That way the drawn line passes through the points that hang gives for the
      // lamps.
      return (
        line(`M${a}Q${(a[0] + b[0]) / 2} ${(a[1] + b[1]) / 2 + sag * 2} ${b}`, '#4a2050', 3) +
        each(6, (i) => {
          // Half a step from either end, so no lamp hangs on a post.
          const [x, y] = hang((i + 0.5) / 6);
          // Adding the span lets each stretch begin one colour further on than the last.
          const colour = colours[(i + span) % 4]!;
          return (
            halo(x, y + 9, 34, colour, 0.55) +
            path(oval(x, y + 9, 7, 9), { fill: rad(['#ffffff', colour], [0.4, 0.35, 0.7]), stroke: INK, 'stroke-width': 2.5 })
          );
        })
      );
    })
    .join('');
}

/** All that stands still, on a field of the whole world. */
export const terrace = (): Svg => floor() + balustrade('columns') + balustrade('rows') + lamps('columns') + lamps('rows');

/** A basin with water that the scene lets glitter. Its foot stands at 150, 150. */
export const fountain = (): Svg => {
  // `y` is the rim, `r` half the width. `high` is how far the curve is pulled, and the bottom
  // reaches three quarters of it: the large basin with 74 ends about 55 below its rim.
  const bowl = (y: number, r: number, high: number, tones: readonly string[]) => ({
    d: `M${150 - r} ${y}C${150 - r} ${y + high} ${150 + r} ${y + high} ${150 + r} ${y}C${150 + r} ${y - r * 0.5} ${150 - r} ${y - r * 0.5} ${150 - r} ${y}z`,
    c: tones,
    soft: 3,
  });
  const stone = ['#fffaf0', '#f0d4c0', '#b08090'];
  // Painted from the bottom up: the pillar covers the middle of the lower water, the upper bowl
  // covers the pillar's top, and the jets come over both.
  return (
    solid([bowl(150, 118, 74, stone)], { line: 8 }) +
    path(oval(150, 144, 104, 44), { fill: rad(['#c8fff8', '#38c8dc', '#1474b8'], [0.4, 0.3, 0.8]) }) +
    solid([{ d: 'M136 140L140 66H160L164 140z', c: stone, soft: 2 }, bowl(66, 52, 40, stone)], { line: 7, drop: false }) +
    path(oval(150, 62, 43, 17), { fill: rad(['#e8fffc', '#4cd4e4', '#1888c8'], [0.4, 0.3, 0.8]) }) +
    line('M150 20Q120 -6 106 58M150 20Q180 -6 194 58M150 20Q136 -2 132 60M150 20Q164 -2 168 60', '#e8ffff', 5, { opacity: 0.9 }) +
    path(oval(150, 24, 8), { fill: '#ffffff' }) +
    line('M70 142q16 -10 32 0M196 150q14 -8 28 0M140 172q12 -7 24 0', '#ffffff', 3.5, { opacity: 0.8 })
  );
};

/** A palm in a pot; its foot stands at 90, 226. */
export const palm = (): Svg => {
  // It ends at 90, 104, the top of the trunk, and the copies turn round that same point, so they
  // stay joined there.
  const leaf = 'M90 104C70 60 30 50 4 70C34 68 62 82 90 104z';
  // The leaf points to the left as drawn. Turned from -14° to 174°, the six copies spread over the
  // top to the right side.
  const leaves = [0, 38, 76, 112, 150, 188].map((angle) => ({
    d: leaf,
    c: ['#a8f05a', '#2ca04c', '#0c5c4c'],
    soft: 2,
    transform: `rotate(${angle - 14} 90 104)`,
  }));
  // The order hides the joints: leaves cover the top of the trunk, the pot covers its foot, and
  // the pot's rim comes last.
  return solid(
    [
      { d: 'M84 104Q78 150 86 190H98Q92 150 96 104z', c: ['#d89a5c', '#9a5c34', '#5c3024'], soft: 2 },
      ...leaves,
      { d: 'M56 176H124L114 226Q90 236 66 226z', c: ['#ffb49c', '#e8543c', '#8c1c3c'], soft: 4 },
      { d: box(50, 168, 80, 18, 8), c: ['#ffc8b0', '#f0684c', '#a02844'], soft: 3 },
    ],
    { line: 7 },
  );
};

/** The two faces of a thing that stands on the floor: `left` looks to the lower left, `right` to the lower right. */
const face = (x: number, y: number, slope: 0.5 | -0.5, ...parts: Svg[]) =>
  group({ transform: `matrix(1 ${slope} 0 1 ${x} ${y})` }, ...parts);

/** A slot machine that looks to the lower left; its screen is a hole that the scene fills. Its foot stands at 84, 236. */
export function cabinet(colour: string): Svg {
  const [light, full, dark] = [lighter(colour, 0.4), colour, darker(colour, 0.35)];
  // 78 wide and 44 deep, from the corner at 84, 236
  const high = 196;
  const front = (d: string, fill: string, more = {}) => path(d, { fill, ...more });
  // The whole silhouette in ink, painted first: the faces cover its inside, and what is left round
  // them is the contour. From the foot at 84, 236 it falls back by half a unit for each unit
  // sideways, 39 up over 78 to the left and 22 up over 44 to the right. The side walls use the
  // same slope and would otherwise not meet it.
  const outline = `M84 236L6 197V${197 - high + 20}Q6 ${197 - high} 24 ${197 - high - 4}L50 ${182 - high}L128 ${214 - high}V214z`;
  return (
    path(outline, { fill: INK, stroke: INK, 'stroke-width': 8, 'stroke-linejoin': 'round' }) +
    // the side
    face(
      84,
      236,
      -0.5,
      front(box(0, -high, 44, high, 0), lin([mix(full, '#2b0a5c', 0.35), mix(dark, '#1a0440', 0.5)])),
      front(box(8, -high + 24, 28, 118, 8), '#ffffff', { opacity: 0.08 }),
    ) +
    // the top
    path(
      poly([
        [84, 236 - high],
        [6, 197 - high],
        [50, 175 - high],
        [128, 214 - high],
      ]),
      { fill: lin([light, full]) },
    ) +
    face(
      6,
      197,
      0.5,
      front(box(0, -high, 78, high, 4), lin([light, full, dark]), { filter: bevel(3, '#2b0a3d', 0.6, 0.4) }),
      front(box(5, -high + 5, 68, 30, 8), lin(METAL)),
      front(box(9, -high + 9, 60, 22, 6), lin(['#fff0a0', '#ff5a7c'])),
      front(box(5, -high + 40, 68, 72, 7), lin(METAL)),
      front(box(10, -high + 45, 58, 62, 4), '#1a0a3c'),
      front(box(3, -high + 118, 72, 18, 6), lin(['#fff6e0', '#d8a878'])),
      path(oval(18, -high + 126, 7, 4.5), { fill: '#3ce05a', stroke: INK, 'stroke-width': 2 }),
      path(oval(38, -high + 126, 5, 3.4), { fill: '#ffd02c', stroke: INK, 'stroke-width': 1.6 }),
      path(oval(54, -high + 126, 5, 3.4), { fill: '#ff4a5c', stroke: INK, 'stroke-width': 1.6 }),
      front(box(12, -high + 146, 54, 36, 8), dark),
      path(oval(39, -high + 164, 13), { fill: lin(METAL) }),
    ) +
    glint(22, 30, 10)
  );
}

/** A round stool; its foot stands at 34, 62. */
export const stool = (): Svg =>
  solid(
    [
      { d: oval(34, 60, 18, 8), c: METAL, soft: 1.5 },
      { d: box(30, 24, 8, 36, 2), c: METAL, soft: 1.5, dir: [0, 0, 1, 0] },
      { d: 'M8 18C8 32 60 32 60 18V12C60 0 8 0 8 12z', c: ['#ff8a9c', '#d8284c', '#7c0c3c'], soft: 3 },
    ],
    { line: 6, drop: false },
  );

/** Where somebody is heading, on a field of 128 × 64. */
export const pointer = (): Svg =>
  path(oval(64, 32, 52, 25), { fill: '#ffffff', opacity: 0.25 }) +
  line(oval(64, 32, 52, 25), INK, 9) +
  line(oval(64, 32, 52, 25), '#ffe46a', 5) +
  line(oval(64, 32, 30, 14), '#ffffff', 4, { opacity: 0.9 });

/** A sign that points at a machine. */
export const signArrow = (colour: string): Svg =>
  solid(
    [
      {
        d: 'M20 6Q32 0 44 6Q50 10 50 18V34H60L32 66L4 34H14V18Q14 10 20 6z',
        c: [lighter(colour, 0.45), colour, darker(colour, 0.3)],
        soft: 3,
      },
    ],
    { line: 7 },
  );

/** A screen above the terrace; its glass is at 22, 20 and 256 × 136. */
export const screenFrame = (): Svg =>
  solid(
    [
      { d: box(8, 6, 284, 164, 22), c: METAL, soft: 4 },
      { d: box(16, 14, 268, 148, 16), c: ['#4a1c78', '#2a0c54', '#180438'], soft: 2 },
    ],
    { line: 8 },
  ) + path(box(22, 20, 256, 136, 12), { fill: lin(['#2a1060', '#0c0428']) });

/** The track in which the room's progress runs. */
export const progressFrame = (): Svg =>
  solid(
    [
      { d: box(4, 8, 412, 48, 24), c: METAL, soft: 3 },
      { d: box(12, 16, 396, 32, 16), c: ['#2a0c54', '#1c0840', '#2a0c54'], soft: 1 },
    ],
    { line: 7 },
  );

/** The shaft of a lift between marble and brass; its door is 400 × 470, at 80, 130. */
export const liftFrame = (): Svg =>
  solid(
    [
      { d: box(10, 10, 540, 600, 30), c: ['#fff4e0', '#e8c0a0', '#a86c60'], soft: 6 },
      { d: box(56, 106, 448, 504, 22), c: METAL, soft: 6 },
      { d: box(130, 28, 300, 66, 20), c: METAL, soft: 4 },
      { d: box(140, 38, 280, 46, 12), c: ['#2a0c40', '#180428', '#2a0c40'], soft: 1 },
    ],
    { line: 12 },
  ) +
  within(
    box(80, 130, 400, 470, 6),
    path(box(80, 130, 400, 470), { fill: lin(['#ffdc9a', '#f08a5c', '#a83c64']) }),
    each(3, (i) => line(box(152 + i * 88, 190, 80, 300, 10), '#8a2c54', 5, { opacity: 0.55 })),
    path('M80 130L140 172V528L80 600z', { fill: lin(['#d87850', '#6a1c50']) }),
    path('M480 130L420 172V528L480 600z', { fill: lin(['#d87850', '#6a1c50']) }),
    path('M80 130H480L420 172H140z', { fill: '#fff0c0' }),
    path('M140 528H420L480 600H80z', { fill: lin(['#a81c4c', '#e0386a']) }),
    line('M140 396H420', '#8a4406', 16),
    line('M140 394H420', '#ffe27a', 8),
    halo(280, 172, 190, '#fff8d0', 0.9),
  );

/** One half of the lift's door. */
export const liftDoor = (): Svg =>
  path(box(0, 0, 200, 470), { fill: lin(['#ffe9a8', '#f0b04a', '#ffd67a', '#c8782c'], [0, 0, 1, 0]), stroke: INK, 'stroke-width': 6 }) +
  line(box(22, 24, 156, 422, 18), '#a8602c', 6) +
  line(box(34, 36, 132, 398, 12), '#fff6d0', 3, { opacity: 0.8 }) +
  path(oval(100, 235, 46, 120), { fill: lin(['#fff0b8', '#e89a34']), opacity: 0.8 }) +
  each(8, (i) =>
    group({ transform: `rotate(${i * 45} 100 235)` }, path('M100 235Q90 185 100 150Q110 185 100 235z', { fill: '#c86a28', opacity: 0.7 })),
  );
