/*
 * Draws the train as SVG text: the mole, the tickets, the rooms and doors, the carriages, the
 * engine and the tunnel that hides a change of carriages. Each function joins shapes into one
 * string, and SVG paints in that order, so what is written later lies on top. Rooms, doors and
 * carriages take their size as arguments and place their parts from the edges, while the others
 * have fixed coordinates and must be drawn at the size those were written for.
 */
import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';

/**
 * Three shades from light to dark, the order in which the colour lists here are written. Turned
 * round, the light would seem to come from below.
 */
const gold = ['#fff3a8', '#ffc42e', '#b85c08'];
/**
 * The mole's body uses this, and its feet and paws use the pink below, so a change here leaves the
 * limbs as they are.
 */
const fur = ['#a88a94', '#6a4c5c', '#38202e'];
const pink = ['#ffe0d8', '#ffa8a0', '#c85c6c'];

/** The hero: a mole as a conductor, with thick glasses. */
export const mole = (): Svg =>
  solid([
    { d: oval(92, 236, 30, 15), c: pink, soft: 4 },
    { d: oval(164, 236, 30, 15), c: pink, soft: 4 },
    { d: oval(48, 196, 34, 26), c: pink, soft: 4 },
    { d: oval(208, 196, 34, 26), c: pink, soft: 4 },
    {
      d: 'M66 232Q28 220 40 160Q46 126 62 110Q94 66 128 66Q162 66 194 110Q210 126 216 160Q228 220 190 232Q128 246 66 232z',
      c: fur,
      round: [0.4, 0.3, 0.8],
      soft: 7,
    },
    { d: 'M78 234Q70 190 128 186Q186 190 178 234Q128 244 78 234z', c: ['#3c6ce0', '#1c3c9c', '#0c1c5c'], soft: 5, seam: 6 },
    { d: oval(128, 152, 40, 28), c: ['#e8ccc8', '#b08c90', '#7c5460'], soft: 4, seam: 5 },
    { d: oval(128, 138, 17, 13), c: ['#ffc0c8', '#f0506c', '#a01c40'], soft: 3, seam: 5 },
    { d: 'M60 84Q64 26 128 24Q192 26 196 84Q128 62 60 84z', c: ['#4c7cf0', '#2048b0', '#101f6c'], soft: 5, seam: 7 },
    { d: 'M46 92Q128 54 210 92Q206 106 194 106Q128 78 62 106Q50 106 46 92z', c: ['#2c3c70', '#141c44', '#080c24'], soft: 3, seam: 6 },
  ]) +
  path(star(128, 50, 5, 17, 8), { fill: '#ffd84a', stroke: INK, 'stroke-width': 4 }) +
  each(2, (i) => path(oval(94 + i * 68, 118, 23), { fill: '#e8fbff', 'fill-opacity': 0.92, stroke: '#ffc42e', 'stroke-width': 8 })) +
  line('M117 116Q128 110 139 116', '#ffc42e', 7) +
  each(2, (i) => path(oval(98 + i * 60, 120, 8), { fill: '#1c0a20' }) + path(oval(101 + i * 60, 116, 3), { fill: '#fff' })) +
  each(3, (i) => path(oval(128, 202 + i * 13, 5), { fill: '#ffd84a', stroke: INK, 'stroke-width': 2 })) +
  line('M112 170Q128 182 144 170', '#4c1c30', 6);

export const ticket = (): Svg =>
  solid([{ d: 'M12 62H244V106A22 22 0 0 0 244 150V194H12V150A22 22 0 0 0 12 106z', c: ['#fff8d0', '#ffcf5a', '#d8841c'], soft: 6 }], {
    line: 14,
  }) +
  line('M76 74V182', '#b85c10', 7, { 'stroke-dasharray': '10 9' }) +
  path(star(160, 130, 5, 42, 19), { fill: '#c8283c', stroke: '#7a0c24', 'stroke-width': 5 });

/** What lies behind a door, `width` × `height`: a lamp, a curtain and a bench. */
export const room = (width: number, height: number): Svg =>
  path(box(6, 6, width - 12, height - 12, 18), { fill: lin(['#fff0b0', '#ffc468', '#c8743c']), stroke: INK, 'stroke-width': 8 }) +
  halo(width / 2, 34, 70, '#fffbe0', 0.9) +
  path(`M14 14Q46 50 20 ${height - 50}V14zM${width - 14} 14Q${width - 46} 50 ${width - 20} ${height - 50}V14z`, { fill: '#b82844' }) +
  path(box(20, height - 42, width - 40, 28, 10), { fill: lin(['#8c4c9c', '#4c1c64']), stroke: INK, 'stroke-width': 5 });

/** A sliding door with a round window and a brass handle. */
export const door = (width: number, height: number): Svg =>
  solid([{ d: box(6, 6, width - 12, height - 12, 18), c: ['#3cb8a8', '#107c84', '#063c54'], soft: 7 }], { line: 8 }) +
  path(box(20, height * 0.62, width - 40, height * 0.26, 10), { fill: '#0a5464', stroke: '#5cd8c4', 'stroke-width': 4 }) +
  path(oval(width / 2, height * 0.34, 36), { fill: rad(['#24508c', '#142858']), stroke: '#ffc42e', 'stroke-width': 9 }) +
  path(`M${width / 2 - 22} ${height * 0.34 + 6}Q${width / 2 - 14} ${height * 0.34 - 22} ${width / 2 + 10} ${height * 0.34 - 24}`, {
    fill: 'none',
    stroke: '#a8d8ff',
    'stroke-width': 6,
    'stroke-linecap': 'round',
    opacity: 0.7,
  }) +
  path(box(width - 32, height * 0.56, 11, 34, 5), { fill: lin(gold), stroke: INK, 'stroke-width': 3 });

/** One arch of the wall that hides the train while its carriages change, 180 × 520. */
export const tunnel = (): Svg =>
  path(box(0, 0, 180, 520), { fill: lin(['#4c5888', '#28305c', '#141a38']) }) +
  each(11, (row) => line(`M0 ${44 + row * 44}H180`, '#141a38', 3)) +
  each(22, (i) => line(`M${(i % 2) * 90 + (Math.floor(i / 2) % 2) * 45 + 22} ${44 + Math.floor(i / 2) * 44}v44`, '#141a38', 3)) +
  path('M30 478V190A60 60 0 0 1 150 190V478z', { fill: lin(['#060818', '#0c1230']), stroke: '#6c7cb0', 'stroke-width': 12 }) +
  path(box(0, 0, 180, 34), { fill: lin(['#a0b0e0', '#5c6ca0']) }) +
  path(box(0, 486, 180, 34), { fill: lin(['#5c6ca0', '#2c3868']) }) +
  line('M0 36H180M0 485H180', INK, 5);

export const paints = {
  red: ['#f05a5c', '#b81c3c', '#640c2c'],
  green: ['#5cc86c', '#1c7c44', '#0c3c2c'],
  blue: ['#5c9cf0', '#2450b0', '#10205c'],
  gold: ['#ffe88a', '#e8a01c', '#8c4808'],
} as const;

/** A carriage, `width` × `height`, whose doors stand in two rows. */
export function wagon(width: number, height: number, paint: readonly string[]): Svg {
  // Measured from the lower edge, so a taller carriage grows in its walls and not in its wheels.
  // At a height of 460 the floor lies at 408 and the axles at 432. The dark panel is height − 122
  // high, so the height has to stay well above that.
  const [floor, axle] = [height - 52, height - 28];
  // With a radius of 27 around an axle 28 above the lower edge, the wheel ends 1 unit inside the
  // picture, not counting its outline. A larger wheel needs a higher axle.
  const wheel = (x: number) =>
    solid([{ d: oval(x, axle, 27), c: ['#c8d0e8', '#5c6488', '#20243c'], soft: 4 }], { line: 7, drop: false }) +
    path(oval(x, axle, 10), { fill: '#ffc42e', stroke: INK, 'stroke-width': 4 });
  // The coupling bar comes first, so the body covers its middle; it reaches 40 units past both
  // sides, where it can join the next carriage. Body and roof follow, then the dark panel, the
  // gold trim, the bulbs on the roof and at last the wheels, which overlap the floor. A width of
  // 700 gives 13 bulbs, from x = 44 to 596, in two alternating colours. The wheels stand in pairs
  // counted from both ends, so below a width of about 382 the inner ones would run into each
  // other.
  return (
    path(box(-40, floor - 12, width + 80, 13, 6), { fill: '#2c3050', stroke: INK, 'stroke-width': 5 }) +
    solid([
      { d: `M14 44Q14 6 70 6H${width - 70}Q${width - 14} 6 ${width - 14} 44V${floor}H14z`, c: paint, soft: 9 },
      { d: `M2 48Q6 0 72 0H${width - 72}Q${width - 6} 0 ${width - 2} 48z`, c: ['#6c7498', '#343a60', '#181c38'], soft: 5, seam: 6 },
    ]) +
    path(box(24, 54, width - 48, floor - 70, 16), { fill: '#1c1038', opacity: 0.55 }) +
    path(`M22 ${floor - 8}H${width - 22}M26 52H${width - 26}`, { stroke: '#ffc42e', 'stroke-width': 6 }) +
    each(Math.floor((width - 60) / 46), (i) =>
      path(oval(44 + i * 46, 26, 6), { fill: i % 2 ? '#fff0a0' : '#ffb02e', stroke: INK, 'stroke-width': 2 }),
    ) +
    [96, 164, width - 164, width - 96].map(wheel).join('')
  );
}

/** A small one, for the row that shows the whole train. */
export const smallCabin = (paint: readonly string[]): Svg =>
  solid([{ d: box(14, 60, 228, 130, 34), c: paint, soft: 8 }], { line: 14 }) +
  each(2, (i) => path(oval(74 + i * 108, 202, 24), { fill: '#5c6488', stroke: INK, 'stroke-width': 10 }));
/**
 * Taken whole from the emoji set, so unlike the carriages it has no paint to choose.
 */
export const engine = (): Svg => noto('locomotive');

/** Rails on their sleepers, to be repeated sideways. */
export const rails = (): Svg =>
  each(3, (i) => path(box(6 + i * 42, 12, 22, 30, 4), { fill: '#4c2c34', stroke: INK, 'stroke-width': 3 })) +
  path('M0 6H126V13H0zM0 32H126V39H0z', { fill: '#b8c4e0' });

/**
 * The hedgehog is made smaller and moved down to leave the upper right corner to the sleeping
 * sign. That sign begins a little above the picture's edge, at −8.
 */
export const sleeper = (): Svg => at(10, 34, 0.86, noto('hedgehog')) + at(150, -8, 0.4, noto('zzz'));
/**
 * The glow is written first to lie behind the clover, and the glint last to shine on top of it.
 */
export const charm = (): Svg => halo(128, 128, 124, '#c8ff9a', 0.9) + noto('four-leaf-clover') + glint(204, 60, 28);
/**
 * The arrow comes after the trophy so that it covers the trophy's lower right part.
 */
export const upgrade = (): Svg => noto('trophy') + at(150, 130, 0.44, noto('up-arrow'));
