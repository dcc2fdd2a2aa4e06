/*
 * Draws desert objects as SVG strings, with the parts at the back joined first. Handles and loops
 * are lines stroked twice along the same path, wide in ink and then narrow in colour. Rows of
 * gems, dots, threads and stars are computed from an index, some with a sag that follows the curve
 * they sit on. Tilted objects are drawn straight and then turned as a whole.
 */
import { INK, type Tones } from '../colours.ts';
import { GOLD } from '../letters.ts';
import { glint, halo } from '../light.ts';
import { oval, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, lin, line, path, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

const TEAL: Tones = ['#a0fff0', '#19b8a8', '#065a62'];
/**
 * The studs of the lamp and the dagger repeat the middle tone as a literal, so a new red has to be
 * set there too.
 */
const RUBY: Tones = ['#ff9aa8', '#e8203e', '#7a0428'];

export const desertSymbols = {
  // The handle is stroked with 26 of ink and 11 of gold, which leaves an edge of 7.5 on both
  // sides. The four studs stand at x 78, 105, 132 and 159. Their distance from the middle index
  // 1.5 lifts the outer ones, giving y 169, 171, 171 and 169 along the belly's curve.
  lamp: () =>
    halo(196, 70, 70, '#7af6ff', 0.8) +
    path('M196 96C178 70 214 56 196 28C228 44 240 76 214 98z', { fill: lin(['#eaffff', '#5ad8f0']), opacity: 0.9 }) +
    line('M52 128C10 116 8 186 62 176', INK, 26) +
    line('M52 128C10 116 8 186 62 176', '#ffc933', 11) +
    solid([
      { d: 'M96 214H152L166 236H82z', c: METAL, soft: 4 },
      {
        d: 'M40 140C60 124 160 120 176 132C196 130 206 112 212 96L236 100C232 146 204 172 180 186C160 218 84 222 60 190C50 176 42 158 40 140z',
        c: METAL,
        dir: [0, 0, 0.7, 1],
        soft: 8,
      },
      { d: 'M78 130C80 92 104 84 112 84C120 84 146 92 148 130z', c: METAL, soft: 5, seam: 6 },
      { d: oval(113, 74, 13), c: RUBY, round: true, soft: 3, seam: 5 },
    ]) +
    line('M62 164Q112 184 176 160', '#a85406', 7, { opacity: 0.6 }) +
    each(4, (i) => path(oval(78 + i * 27, 172 - Math.abs(i - 1.5) * 2, 6), { fill: '#e8203e', stroke: INK, 'stroke-width': 3 })) +
    path(oval(70, 148, 16, 7), { fill: '#fff', opacity: 0.8 }) +
    glint(150, 98, 22),
  // The four legs are subpaths of one piece that comes before the body. Their tops reach up into
  // the body's outline, so the body hides where they join.
  camel: () =>
    solid([
      {
        d: 'M58 170L52 236H72L80 180zM92 176L90 238H110L114 180zM150 176L152 238H172L172 176zM178 168L186 236H206L200 160z',
        c: ['#f0c07a', '#c07a32', '#6e3a10'],
        soft: 4,
      },
      {
        d: 'M42 176C34 140 54 112 76 110C84 78 112 70 124 96C134 72 164 74 172 104C186 108 190 100 190 84C188 58 192 42 208 36C232 28 250 46 246 62L222 72C222 112 214 150 196 170C160 194 84 196 42 176z',
        c: ['#ffe0a0', '#dc9a48', '#8a4c18'],
        round: [0.42, 0.2, 0.85],
        soft: 8,
      },
      { d: 'M84 108C92 88 110 84 122 98C132 86 152 86 162 106L170 158H78z', c: RUBY, soft: 5, seam: 6 },
    ]) +
    line('M80 150H168', '#ffc933', 8) +
    line('M88 118H160', '#ffc933', 6) +
    each(5, (i) => path(oval(88 + i * 18, 164, 5), { fill: '#ffc933', stroke: INK, 'stroke-width': 2.5 })) +
    path(oval(220, 50, 5), { fill: INK }) +
    line('M230 64L242 60', '#8a4c18', 4) +
    line('M204 38L198 24', '#dc9a48', 9),
  // Drawn upright along x 128, where the pommel's top would lie at y -4, outside the field. The
  // turn of 38 degrees moves its centre to about 197, 40 and the tip of the blade to about 53,
  // 224, so the whole length fits only on the slant.
  dagger: () =>
    turn(
      38,
      128,
      128,
      solid([
        {
          d: 'M112 84H144C150 140 150 190 128 250C106 190 106 140 112 84z',
          c: ['#ffffff', '#b8d4f0', '#5a7ab0'],
          dir: [0, 0, 1, 0],
          soft: 5,
        },
        { d: 'M70 72C100 64 156 64 186 72Q194 84 184 94C156 86 100 86 72 94Q62 84 70 72z', c: METAL, soft: 5, seam: 6 },
        { d: 'M114 18H142L146 70H110z', c: TEAL, soft: 4, seam: 6 },
        { d: oval(128, 16, 20), c: METAL, round: true, soft: 4, seam: 6 },
      ]),
      line('M128 96V222', '#5a7ab0', 4, { opacity: 0.7 }),
      path(oval(128, 16, 9), { fill: '#e8203e', stroke: INK, 'stroke-width': 3 }),
      path(oval(128, 80, 9), { fill: '#e8203e', stroke: INK, 'stroke-width': 3 }),
      line('M113 32H143M113 46H143M112 60H144', '#ffc933', 5),
    ) + glint(92, 176, 26),
  carpet: () => {
    // Thirteen threads at steps of 14.3 run from x 42 to 213.6, matching the ink bands from 42 to
    // 214. The sign of down sets the direction: -14 from y 52 goes up to 38, and 14 from y 206
    // goes down to 220.
    const fringe = (y: number, down: number) => each(13, (i) => line(`M${42 + i * 14.3} ${y}v${down}`, '#ffe9a8', 6));
    // The ink lines are 42 thick and act as a dark backing for the threads; the upper one covers y
    // 37 to 79. Butt caps make them stop exactly at their end points, where round caps would add
    // 21 on both sides. The pattern is inside the same turn and so tilts with the cloth.
    return turn(
      -14,
      128,
      128,
      line('M42 58H214M42 200H214', INK, 42, { 'stroke-linecap': 'butt' }),
      fringe(52, -14),
      fringe(206, 14),
      solid([{ d: 'M34 52C90 40 166 64 222 52V206C166 218 90 194 34 206z', c: ['#ff8a9a', '#d41f4a', '#700428'], soft: 6 }]),
      line('M48 68C98 58 160 78 208 68V190C160 200 98 180 48 190z', '#ffc933', 7),
      path('M128 78L182 130L128 182L74 130z', { fill: lin(TEAL), stroke: '#ffe08a', 'stroke-width': 6, 'stroke-linejoin': 'round' }),
      path(star(128, 130, 8, 30, 15), { fill: lin(GOLD), stroke: INK, 'stroke-width': 3 }),
      ...[
        [68, 88],
        [188, 88],
        [68, 172],
        [188, 172],
      ].map(([x, y]) => path(star(x!, y!, 4, 15, 6), { fill: '#ffe08a' })),
    );
  },
  // The handles are mirror images about x 128 and are painted before the body, which covers their
  // ends. The stars lie at y 156, 161, 166, 161 and 156, since the term 2 minus the distance from
  // the middle index is largest in the centre. This matches the sag of the gold bands above and
  // below.
  vase: () =>
    line('M84 66C30 62 34 130 66 138M172 66C226 62 222 130 190 138', INK, 25) +
    line('M84 66C30 62 34 130 66 138M172 66C226 62 222 130 190 138', '#ffc933', 10) +
    solid([
      {
        d: 'M94 48H162C158 78 170 90 186 108C210 138 192 196 162 216L168 236H88L94 216C64 196 46 138 70 108C86 90 98 78 94 48z',
        c: TEAL,
        round: [0.36, 0.3, 0.85],
        soft: 8,
      },
      { d: 'M84 26H172Q180 38 172 50H84Q76 38 84 26z', c: METAL, soft: 4, seam: 6 },
    ]) +
    line('M68 122Q128 146 188 122', '#ffc933', 9) +
    line('M72 182Q128 204 184 182', '#ffc933', 9) +
    each(5, (i) => path(star(84 + i * 22, 156 + (2 - Math.abs(i - 2)) * 5, 4, 13, 5), { fill: '#ffe9a8' })) +
    path(oval(90, 108, 9, 20), { fill: '#fff', opacity: 0.7, transform: 'rotate(30 90 108)' }) +
    glint(178, 96, 22),
};
