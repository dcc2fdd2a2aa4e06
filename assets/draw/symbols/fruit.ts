/*
 * Builds the fruit symbols as SVG strings from a few shared helpers. The leaf helper returns a
 * piece rather than markup, so it goes into a solid list, where its place decides whether it comes
 * before or after the fruit. The stem, shine and pores helpers return markup and are joined before
 * or after the body to lie under or over it. Shines and pores follow the bodies, since the bodies
 * would cover them.
 */
import { INK, type Tones } from '../colours.ts';
import { bevel, shadow } from '../light.ts';
import { oval, type Point } from '../shapes.ts';
import { type Piece, solid } from '../solid.ts';
import { group, lin, line, path, type Svg, turn } from '../svg.ts';

const RED: Tones = ['#ff8a7a', '#f0202f', '#8f0626'];
const GREEN: Tones = ['#b6f25c', '#3fb52c', '#0d6b2a'];

/**
 * The leaf grows from 0, 0, its stalk end. SVG applies a transform list from right to left, so
 * scaling and rotating happen around that end before translate carries it to the fruit. With
 * translate(160 40) the stalk end therefore sits at 160, 40 whatever the angle.
 */
const leaf = (transform: string): Piece => ({
  d: 'M0 0C14 -34 52 -42 84 -26C70 8 32 22 0 0z',
  c: GREEN,
  transform,
  gloss: ['M14 -8C26 -26 48 -31 66 -26C50 -23 32 -18 14 -8z'],
  soft: 3,
});
/**
 * Three strokes follow the same path. The ink is 10 wider than the green, which leaves an edge of
 * 5 on both sides at any width. The highlight takes 0.3 of the width, 3.3 for the default of 11,
 * and is shifted to the upper left.
 */
const stem = (d: string, width = 11): Svg =>
  line(d, INK, width + 10) + line(d, '#5d9a1e', width) + line(d, '#c6ef6a', width * 0.3, { transform: 'translate(-2 -1)' });
/**
 * The gradient belongs to the oval inside the turn, so the fade from nearly opaque to faint tilts
 * with it.
 */
const shine = (cx: number, cy: number, rx: number, ry: number, degrees = -35): Svg =>
  turn(
    degrees,
    cx,
    cy,
    path(oval(cx, cy, rx, ry), {
      fill: lin([
        ['#fff', 0, 0.95],
        ['#fff', 1, 0.1],
      ]),
    }),
  );
const pores = (rx: number, ry: number, fill: string, opacity: number, ...places: Point[]): Svg =>
  places.map(([x, y]) => path(oval(x, y, rx, ry), { fill, opacity })).join('');

export const fruit = {
  // Both stems are in one group so that the shadow is made from their joint shape and neither
  // casts one on the other. They meet at 166, 36, and the cherries painted afterwards cover their
  // lower ends.
  cherry: () =>
    group({ filter: shadow(5, 4, 0.45) }, stem('M84 140C88 90 120 52 166 36'), stem('M178 150C184 100 180 66 166 36')) +
    solid([
      leaf('translate(160 40) rotate(168) scale(1 .95)'),
      { d: oval(82, 174, 56, 54), c: RED, round: true, soft: 6 },
      { d: oval(182, 184, 52, 50), c: RED, round: true, soft: 6, seam: 8 },
    ]) +
    shine(62, 150, 20, 12) +
    shine(164, 162, 18, 11) +
    pores(8, 5, '#ffb3a0', 0.5, [112, 206], [206, 214]),
  // The leaf has its own solid call outside the turn, so the lemon's tilt of -24 degrees does not
  // affect its position or angle.
  lemon: () =>
    turn(
      -24,
      128,
      132,
      solid([
        {
          d: 'M18 132C30 124 34 108 44 94C62 66 92 52 128 52C166 52 196 68 212 94C222 108 226 122 240 130C228 140 222 156 212 170C196 196 164 212 128 212C92 212 62 198 44 170C36 156 30 140 18 132z',
          c: ['#fff59a', '#ffd21f', '#f08a00'],
          round: [0.38, 0.25, 0.9],
          soft: 8,
        },
      ]),
      shine(96, 88, 40, 16, -14),
      pores(4, 3, '#e88c00', 0.4, [150, 96], [176, 124], [120, 136], [156, 156], [92, 160], [190, 150], [126, 186]),
    ) + solid([leaf('translate(176 62) rotate(-18) scale(.72)')]),
  // The stem is joined after the body here. It starts at y 62, 8 below the top of the orange, and
  // so appears to grow out of the skin.
  orange: () =>
    solid([
      { d: oval(124, 142, 92, 88), c: ['#ffd27a', '#ff9416', '#d94c00'], round: [0.36, 0.28, 0.85], soft: 9 },
      leaf('translate(128 58) rotate(-8)'),
    ]) +
    stem('M126 62C124 50 118 42 110 36', 9) +
    shine(88, 98, 32, 18) +
    pores(
      4.5,
      3.5,
      '#b93d00',
      0.35,
      [140, 104],
      [172, 128],
      [118, 140],
      [150, 160],
      [86, 164],
      [182, 166],
      [126, 192],
      [100, 196],
      [160, 194],
    ),
  // The crease is a dark line with a thin light one about 8 to its right, which reads as a lit
  // edge.
  plum: () =>
    solid([
      {
        d: 'M128 62C160 40 220 62 222 130C224 190 178 228 130 228C78 228 32 190 34 130C36 64 96 40 128 62z',
        c: ['#e39bff', '#8b2fe0', '#35097c'],
        round: [0.34, 0.3, 0.85],
        soft: 9,
      },
      leaf('translate(130 54) rotate(-12) scale(.95)'),
    ]) +
    line('M128 64C108 104 108 160 132 210', '#2c0668', 8, { opacity: 0.55 }) +
    line('M136 68C118 106 118 158 140 204', '#e9b5ff', 4, { opacity: 0.5 }) +
    stem('M128 62C128 48 122 38 114 30', 9) +
    shine(76, 104, 26, 16),
  grapes: () => {
    // Used for the berries and again for their highlights, so both stay aligned. Neighbours
    // overlap, and the lowest berry comes last to lie in front.
    const berries: readonly Point[] = [
      [72, 100],
      [184, 100],
      [128, 92],
      [98, 144],
      [158, 144],
      [128, 192],
    ];
    // Highlights are joined after the whole bunch; painted with its own berry, one could be
    // covered by the next. The offset puts the highlight for the berry at 72, 100 at 61, 88. The
    // Piece return type keeps round as the literal true.
    return (
      stem('M128 74C128 54 138 40 152 30', 10) +
      solid([
        leaf('translate(126 54) rotate(172) scale(.95 1)'),
        ...berries.map(([x, y]): Piece => ({ d: oval(x, y, 35, 34), c: ['#c8a2ff', '#6b35e8', '#260a86'], round: true, seam: 5 })),
      ]) +
      berries.map(([x, y]) => shine(x - 11, y - 12, 12, 7)).join('')
    );
  },
  melon: () => {
    // Centres of the seeds. The drop shape starts 10 above the centre and is 20 long, so the first
    // one runs from y 108 to 128.
    const seeds: readonly Point[] = [
      [88, 118],
      [128, 112],
      [168, 118],
      [108, 148],
      [150, 148],
      [129, 174],
    ];
    // Rind, pale layer and flesh are nested shapes painted from the outside in, with lowest points
    // at y 222, 204 and 192. That leaves 18 of green and 12 of pale rind at the bottom. Seeds and
    // gloss share the turn, so they stay in place on the flesh.
    return turn(
      -12,
      128,
      140,
      solid([
        {
          d: 'M20 92C24 172 72 222 130 222C188 222 234 172 238 92C240 80 230 76 222 80L34 80C26 76 18 82 20 92z',
          c: ['#7ddc4a', '#2a9a35', '#0a5a2a'],
          soft: 6,
        },
      ]),
      path('M36 86C40 158 84 204 130 204C176 204 218 158 222 86z', { fill: '#f4ffd0' }),
      path('M46 86C50 150 90 192 130 192C170 192 208 150 212 86z', {
        fill: lin(['#ff8d84', '#f8283f', '#b90c35']),
        filter: bevel(5, '#7a0526', 0.5, 0.4),
      }),
      ...seeds.map(
        ([x, y]) =>
          path(`M${x} ${y - 10}c8 8 8 18 0 20c-8 -2 -8 -12 0 -20z`, { fill: '#2a0a18' }) +
          path(oval(x - 2, y + 1, 1.6, 3.4), { fill: '#fff', opacity: 0.7 }),
      ),
      path('M58 94C60 112 64 124 70 136C72 122 72 108 72 94z', { fill: '#fff', opacity: 0.5 }),
    );
  },
};
