/*
 * Draws night-life symbols as SVG strings, in which later parts cover earlier ones. Repeated
 * objects come from small functions that take a position: die is shared by the two dice, and the
 * car makes its own wheel function. Parts that need another line width or no drop get a separate
 * solid call, since those options hold for the whole call. Glints are added last, outside any
 * turn.
 */
import { INK, type Tones } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { box, oval, type Point } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, group, lin, line, path, type Svg, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

const RED: Tones = ['#ff9a8a', '#f0203a', '#8a0430'];
const PINK: Tones = ['#ffc0ea', '#f040a8', '#8a0a6a'];
/**
 * The die function recognises this array by identity to pick its spot colour. A copy with equal
 * colours would count as a different one and get white spots.
 */
const WHITE: Tones = ['#ffffff', '#ece6ff', '#a89ad8'];

/**
 * Spots are offsets from the centre of the die and turn with it. An offset of 24 plus the radius
 * of 11 reaches 35, well inside the half width of 52. The translucent strip comes last and so lies
 * over the spots as well as the body.
 */
const die = (x: number, y: number, degrees: number, tones: Tones, spots: readonly Point[]): Svg =>
  turn(
    degrees,
    x,
    y,
    solid([{ d: box(x - 52, y - 52, 104, 104, 24), c: tones, dir: [0, 0, 0.6, 1], soft: 8 }]),
    ...spots.map(([dx, dy]) => path(oval(x + dx, y + dy, 11), { fill: tones === WHITE ? '#f0203a' : '#fff' })),
    path(box(x - 42, y - 45, 84, 26, 13), { fill: '#fff', opacity: 0.35 }),
  );

export const citySymbols = {
  // The straw goes first so that the glass stands in front of it. The surface of the drink is an
  // oval of half width 76 around x 128, which gives 52 to 204, the same ends as the top edge of
  // the drink below it. Changing the level means changing both.
  cocktail: () =>
    turn(14, 186, 60, solid([{ d: box(180, -2, 11, 130, 5), c: RED, soft: 2 }], { line: 8 })) +
    solid([
      { d: 'M120 140H136V212H174Q184 226 174 236H82Q72 226 82 212H120z', c: ['#ffffff', '#c8e8ff', '#7aa8e0'], soft: 5 },
      { d: 'M22 46H234L136 152H120z', c: ['#f4fcff', '#b8e4ff', '#7ab0e8'], soft: 5 },
    ]) +
    path('M52 66H204L136 140H120z', { fill: lin(['#ffe45a', '#ff7a5a', '#f03aa0']) }) +
    path(oval(128, 66, 76, 9), { fill: '#fff2a0' }) +
    path('M42 56L76 92L64 62z', { fill: '#fff', opacity: 0.9 }) +
    solid([{ d: oval(54, 50, 32), c: ['#c8f06a', '#6ac42a', '#2a7a1a'], soft: 4 }], { line: 9 }) +
    path(oval(54, 50, 24), { fill: '#e8ffb0' }) +
    line('M54 28V72M34 40L74 60M74 40L34 60', '#6ac42a', 5) +
    glint(206, 92, 24),
  // The white die is painted second and overlaps the red one.
  dice: () =>
    die(164, 96, 16, RED, [
      [-24, -24],
      [0, 0],
      [24, 24],
    ]) +
    die(92, 162, -14, WHITE, [
      [-24, -24],
      [24, -24],
      [0, 0],
      [-24, 24],
      [24, 24],
    ]) +
    glint(204, 46, 26),
  heels: () =>
    solid([
      { d: 'M206 74C226 96 228 130 222 232H206C204 180 196 154 180 138z', c: PINK, soft: 4 },
      {
        d: 'M214 66C224 100 194 152 152 168C120 184 112 222 66 228C32 232 16 220 18 206C22 190 62 194 84 168C110 138 128 122 150 90C162 70 186 52 204 54Q212 56 214 66z',
        c: PINK,
        dir: [0.2, 0, 0.6, 1],
        soft: 8,
      },
      { d: 'M196 62C178 96 158 122 128 142C140 112 160 74 196 62z', c: ['#ffe0c0', '#c87a9a', '#5a0a4a'], soft: 4, seam: 5 },
    ]) +
    path('M40 204C70 198 88 182 102 160', { fill: 'none', stroke: '#fff', 'stroke-width': 8, 'stroke-linecap': 'round', opacity: 0.7 }) +
    solid([{ d: 'M66 176L48 156L46 186L66 184L86 200L88 172z', c: METAL, soft: 3 }], { line: 7 }) +
    glint(204, 92, 22) +
    glint(118, 66, 18),
  car: () => {
    // The height is fixed: a tyre of radius 32 around y 186 ends at 218, below the car body's edge
    // at 190. Only the place along the car varies.
    const wheel = (x: number) =>
      solid([{ d: oval(x, 186, 32), c: ['#6a5a8a', '#3a2c58', '#180c30'], soft: 4 }], { line: 9, drop: false }) +
      path(oval(x, 186, 17), { fill: lin(['#ffffff', '#b8c4e8', '#6a78a8']), stroke: INK, 'stroke-width': 4 }) +
      path(oval(x, 186, 6), { fill: '#3a2c58' });
    // The glow is painted before the body and the lamp after it, so the light seems to come from
    // behind the front edge. The wheels follow the body and cover its lower edge. Both windows are
    // subpaths of one shape, and the gap from x 120 to 132 between them forms the pillar.
    return (
      halo(238, 156, 34, '#fff3a0', 1) +
      solid([
        {
          d: 'M14 178C10 140 24 128 54 124C74 92 92 74 128 74C160 74 174 94 190 118C226 122 244 134 244 160V182Q242 190 232 190H24Q14 190 14 178z',
          c: RED,
          soft: 8,
        },
        {
          d: 'M74 122C88 98 100 90 120 90V122zM132 90C150 90 160 100 172 122H132z',
          c: ['#eafaff', '#8ad0ff', '#3a7ad0'],
          soft: 3,
          seam: 6,
        },
      ]) +
      path('M28 142C60 132 190 130 228 142', {
        fill: 'none',
        stroke: '#fff',
        'stroke-width': 7,
        'stroke-linecap': 'round',
        opacity: 0.65,
      }) +
      path(oval(230, 156, 9, 12), { fill: '#fff8c0', stroke: INK, 'stroke-width': 4 }) +
      line('M128 128V178', '#8a0430', 4, { opacity: 0.7 }) +
      line('M138 142H154', '#ffe08a', 6) +
      wheel(70) +
      wheel(188) +
      glint(186, 84, 24)
    );
  },
  // The upright wires start lower the further they are from the middle, at y 20 in the centre and
  // 34.4 at 36 to either side, which follows the round head without a clip. Opacity is set on the
  // group, so wires that cross do not look darker there. They stop at y 88, just above the collar.
  microphone: () =>
    turn(
      36,
      128,
      128,
      solid([
        { d: 'M108 112H148L140 244Q128 252 116 244z', c: ['#b8a8ff', '#5a3ad0', '#241070'], dir: [0, 0, 1, 0.2], soft: 5 },
        { d: oval(128, 66, 56, 54), c: ['#ffffff', '#b8c4e8', '#6474a8'], round: true, soft: 7, seam: 6 },
        { d: box(88, 92, 80, 28, 10), c: METAL, soft: 4, seam: 6 },
      ]),
      group(
        { opacity: 0.55 },
        ...[-36, -18, 0, 18, 36].map((x) => line(`M${128 + x} ${20 + Math.abs(x) * 0.4}V88`, '#4a5a90', 4)),
        ...[34, 52, 70].map((y) => line(`M78 ${y}H178`, '#4a5a90', 4)),
      ),
      path(oval(104, 42, 17, 10), { fill: '#fff', opacity: 0.9, transform: 'rotate(-30 104 42)' }),
      path(box(122, 136, 12, 26, 6), { fill: '#5affb0', stroke: INK, 'stroke-width': 4 }),
      each(3, (i) => line(`M116 ${186 + i * 16}H140`, '#241070', 4)),
    ) + glint(214, 102, 24),
};
