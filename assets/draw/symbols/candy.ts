/*
 * Builds SVG markup for sweets as strings. An entry is a function, so its markup is made when it
 * is called, and its parts are joined in paint order: what comes later in the string covers what
 * came before. Bodies go through solid, flat details through path and line, and the two local
 * helpers add sprinkles and a cherry to more than one sweet. Coordinates are absolute on the
 * symbol's field unless a turn wraps them.
 */
import { INK, type Tones } from '../colours.ts';
import { glint } from '../light.ts';
import { random } from '../random.ts';
import { box, oval } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, group, lin, line, path, type Svg, turn, within } from '../svg.ts';

const PINK: Tones = ['#ffd6ee', '#ff78bc', '#c42a7c'];
const CREAM: Tones = ['#ffffff', '#fff0dc', '#e8bc94'];
const DOUGH: Tones = ['#ffdca0', '#e09a4a', '#9a5218'];
const RED: Tones = ['#ff9a8a', '#f02a3e', '#8f0626'];
/**
 * Taken in turn by index modulo the length. With 13 sprinkles the first three colours appear three
 * times and the last two twice.
 */
const sprinkles = ['#ffe45a', '#6ae0ff', '#ffffff', '#8af07a', '#b07aff'];
/**
 * One generator serves both the position and the tilt. For a sprinkle, place draws first and the
 * angle after it, so an extra draw or a changed order shifts the sprinkles that follow.
 */
const sprinkled = (count: number, seed: number, place: (chance: () => number) => readonly [number, number]): Svg => {
  const chance = random(seed);
  return each(count, (i) => {
    const [x, y] = place(chance);
    // The 16 by 6 bar starts 8 left and 3 above the point, which puts its centre on the pivot, so
    // tilting does not move it. Half a turn is range enough, because the bar looks the same upside
    // down.
    return turn(chance() * 180, x, y, path(box(x - 8, y - 3, 16, 6, 3), { fill: sprinkles[i % sprinkles.length] }));
  });
};
/**
 * The point is the centre of the fruit. The stem starts 14 above it, inside the radius of 19, so
 * the fruit painted afterwards hides the joint. The stem ends 24 right and 42 up: for the
 * cupcake's cherry at 128, 42 that is 152, 0, right on the top edge of the field.
 */
const cherry = (x: number, y: number): Svg =>
  line(`M${x} ${y - 14}C${x + 4} ${y - 32} ${x + 14} ${y - 38} ${x + 24} ${y - 42}`, '#3fa52c', 6) +
  solid([{ d: oval(x, y, 19), c: RED, round: true, soft: 4 }], { line: 9 }) +
  path(oval(x - 6, y - 7, 6, 4), { fill: '#fff', opacity: 0.85 });

export const candySymbols = {
  // The cream and red bands follow the slant of the long side: both rise 26 from x 62 to x 234,
  // with the red one 30 lower at its top edge. The faint upright line at x 62 marks the corner
  // where the two visible sides meet.
  cake: () =>
    solid([
      { d: 'M24 152L196 92L234 138V214L62 236L24 214z', c: DOUGH, soft: 5 },
      { d: 'M24 140L192 78L234 126V150L62 176L24 160z', c: PINK, soft: 6, seam: 6 },
    ]) +
    path('M62 180L234 154V170L62 198z', { fill: lin(CREAM) }) +
    path('M62 210L234 184V194L62 222z', { fill: lin(RED) }) +
    line('M62 172V232', INK, 4, { opacity: 0.4 }) +
    path('M40 140L188 88L204 106L64 150z', { fill: '#fff', opacity: 0.4 }) +
    solid([{ d: 'M120 104C96 100 100 74 124 74C126 50 164 48 168 70C192 70 194 98 168 102z', c: CREAM, soft: 5 }], { line: 9 }) +
    cherry(146, 56),
  // One white blade is repeated at steps of 60 degrees about the centre of the disc. The blades
  // run past the disc on purpose and are cut by the clip at radius 82, which leaves a pink rim of
  // 6 inside the radius of 88. The glint is added outside the turn, so its position is not tilted
  // by the 18 degrees.
  lollipop: () =>
    turn(
      18,
      128,
      110,
      solid([{ d: box(119, 150, 18, 104, 8), c: CREAM, dir: [0, 0, 1, 0], soft: 3 }]),
      solid([{ d: oval(128, 98, 88), c: PINK, round: true, soft: 8 }]),
      within(
        oval(128, 98, 82),
        ...[0, 60, 120, 180, 240, 300].map((degrees) =>
          group(
            { transform: `rotate(${degrees} 128 98)` },
            path('M128 98C140 70 180 62 200 14L250 60C216 66 172 84 128 98z', { fill: '#fff', opacity: 0.92 }),
          ),
        ),
      ),
      line(oval(128, 98, 82), '#c42a7c', 5, { opacity: 0.5 }),
      path(oval(98, 54, 32, 14), { fill: '#fff', opacity: 0.85, transform: 'rotate(-32 98 54)' }),
    ) + glint(196, 52, 24),
  cupcake: () =>
    solid([
      { d: 'M54 144H202L180 240H76z', c: ['#8ae8ff', '#2a9af0', '#1050a8'], soft: 5 },
      {
        d: 'M40 152C16 128 40 104 58 106C56 82 82 66 100 74C106 44 150 44 158 74C180 66 202 84 198 106C220 104 240 130 216 152C200 168 180 154 170 154C156 172 136 168 128 156C116 172 96 166 88 154C74 164 54 164 40 152z',
        c: PINK,
        soft: 8,
        seam: 7,
      },
    ]) +
    line('M84 172L94 230M112 176L116 232M144 176L140 232M172 172L162 230', '#1050a8', 6, { opacity: 0.5 }) +
    line('M62 118C96 134 160 132 196 116M92 84C110 96 146 96 164 84', '#c42a7c', 6, { opacity: 0.4 }) +
    sprinkled(13, 5, (chance) => [60 + chance() * 136, 82 + chance() * 60]) +
    cherry(128, 42),
  // The icing has its own solid call because the options count for a whole call, and it needs a
  // thinner line and no drop.
  donut: () =>
    solid([{ d: oval(128, 132, 106, 100), c: DOUGH, round: true, soft: 8 }]) +
    solid(
      [
        {
          d: 'M30 128C28 66 78 34 128 34C180 34 230 68 226 130C220 150 210 138 198 150C184 166 172 148 158 160C142 178 124 160 108 164C92 172 84 152 68 156C50 160 32 148 30 128z',
          c: PINK,
          soft: 8,
        },
      ],
      { line: 8, drop: false },
    ) +
    sprinkled(26, 9, (chance) => {
      // With chance between 0 and 1 the angle runs from 1.02 to 1.98 times pi, where the sine is
      // negative. As y grows downwards in SVG, the sprinkles land on the upper half. Two draws of
      // 0.5 give an angle of 1.5 pi and a radius of 68, so the point is 128, 61.4.
      const angle = Math.PI * (1.02 + chance() * 0.96);
      // Starting at 50 keeps the sprinkles clear of the hole, whose larger radius is 34.
      const r = 50 + chance() * 36;
      return [128 + r * 1.04 * Math.cos(angle), 128 + r * Math.sin(angle) * 0.98];
    }) +
    path(oval(128, 124, 34, 28), { fill: '#6a2a14', stroke: INK, 'stroke-width': 7 }) +
    path('M98 132C106 146 150 146 158 132C156 150 100 150 98 132z', { fill: '#e09a4a' }) +
    path(oval(78, 70, 26, 11), { fill: '#fff', opacity: 0.75, transform: 'rotate(-36 78 70)' }),
  gummy: () => {
    // The const assertion keeps round as the literal true; in the inferred return type it would
    // otherwise widen to boolean. Only the head passes a seam.
    const part = (d: string, seam = 0) => ({ d, c: ['#e8ffa0', '#6ad83a', '#1a8a3a'], round: true as const, soft: 7, seam });
    return (
      solid([
        part(oval(80, 56, 24)),
        part(oval(176, 56, 24)),
        part(oval(64, 150, 26, 22)),
        part(oval(192, 150, 26, 22)),
        part(oval(88, 216, 32, 26)),
        part(oval(168, 216, 32, 26)),
        part(oval(128, 164, 66, 62)),
        part(oval(128, 86, 62, 54), 5),
      ]) +
      path(oval(106, 80, 7), { fill: '#0a4a1e' }) +
      path(oval(150, 80, 7), { fill: '#0a4a1e' }) +
      path(oval(128, 98, 12, 8), { fill: '#0a4a1e' }) +
      line('M116 112Q128 122 140 112', '#0a4a1e', 5) +
      path(oval(128, 166, 34, 30), { fill: '#fff', opacity: 0.2 }) +
      path(oval(92, 58, 18, 10), { fill: '#fff', opacity: 0.8, transform: 'rotate(-30 92 58)' }) +
      path(oval(86, 138, 9, 18), { fill: '#fff', opacity: 0.6, transform: 'rotate(20 86 138)' })
    );
  },
};
