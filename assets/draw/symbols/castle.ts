/*
 * Draws the castle's treasures as SVG strings, layered by the order in which the parts are joined.
 * Main shapes go through solid with three-tone colours, then flat details and a glint are laid
 * over them. Tilted objects are drawn upright and turned as a whole, with the glint added
 * afterwards in untilted coordinates. Where a filling must stay inside an outline, the same path
 * serves as body and as clip.
 */
import { INK, type Tones } from '../colours.ts';
import { GOLD } from '../letters.ts';
import { glint, halo } from '../light.ts';
import { box, oval, type Point, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, lin, line, path, turn, within } from '../svg.ts';
import { METAL } from '../treasure.ts';

const RUBY: Tones = ['#ff9aa8', '#e8203e', '#7a0428'];
/**
 * The spine line of the spell book repeats the darkest tone as a literal, so a change of colour
 * has to be made in both places.
 */
const VIOLET: Tones = ['#d8b0ff', '#8a3ae0', '#3a0f8a'];
const JADE: Tones = ['#b0ffd8', '#1fb87a', '#06604a'];
/**
 * Used twice by the potion, as the glass and as the clip for the liquid. Sharing one path keeps
 * the liquid inside the glass when the shape changes.
 */
const flask = 'M106 40H150V104C200 122 222 168 200 206C188 230 160 236 128 236C96 236 68 230 56 206C34 168 56 122 106 104z';

/**
 * The stars in the crystal ball are placed by index from four parallel arrays, for x, y and the
 * two radii. A fourth star needs a higher count and a new value in each of those arrays.
 */
export const castleSymbols = {
  crown: () => {
    // Centres of the balls on the crown's points. They sit 8 to 12 above the matching corners of
    // the outline, for example 82, 44 over the corner at 82, 56. With a radius of 13 the ball
    // still covers the corner, so the two lists must move together.
    const tips: readonly Point[] = [
      [30, 70],
      [82, 44],
      [128, 24],
      [174, 44],
      [226, 70],
    ];
    // The stones mix numbers and a colour in one array, which TypeScript infers as a union for
    // every element. Number and String narrow the values again and do not change them. The middle
    // stone sits 8 lower than its neighbours to follow the sag of the band.
    return (
      solid([
        {
          d: 'M44 206L30 78L80 128L82 56L116 122L128 36L140 122L174 56L176 128L226 78L212 206Q128 228 44 206z',
          c: METAL,
          dir: [0, 0, 0.5, 1],
          soft: 8,
        },
        { d: 'M40 186Q128 210 216 186L212 218Q128 240 44 218z', c: METAL, soft: 5, seam: 6 },
        ...tips.map(([x, y]) => ({ d: oval(x, y, 13), c: RUBY, round: true as const, soft: 3, seam: 5 })),
      ]) +
      [
        [76, 204, '#3a9af0'],
        [128, 212, '#f0303a'],
        [180, 204, '#3ec46a'],
      ]
        .map(([x, y, fill]) =>
          path(star(Number(x), Number(y), 4, 15, 10, -45), {
            fill: String(fill),
            stroke: INK,
            'stroke-width': 4,
            'stroke-linejoin': 'round',
          }),
        )
        .join('') +
      glint(196, 106, 26)
    );
  },
  // The ring is one circle stroked twice: 22 of gold over 40 of ink leaves an edge of 9 on both
  // sides. Its arc stops 0.1 short of the start and is then closed, because SVG leaves out an arc
  // whose two ends coincide. The centre works out at 128, 54, where the ruby sits.
  key: () =>
    turn(
      38,
      128,
      128,
      line('M128 14a40 40 0 1 1 -0.1 0z', INK, 40) +
        line('M128 14a40 40 0 1 1 -0.1 0z', lin(GOLD), 22) +
        solid([
          { d: 'M116 92H140V222H116zM138 168H176V190H138zM138 200H166V222H138z', c: METAL, dir: [0, 0, 1, 0.2], soft: 5 },
          { d: box(102, 88, 52, 20, 8), c: METAL, soft: 4, seam: 6 },
          { d: oval(128, 54, 15), c: RUBY, round: true, soft: 3 },
        ]),
    ) + glint(206, 58, 26),
  // The liquid is wider than the flask and is trimmed by the clip, so only its wavy surface needs
  // exact points. That curve is written twice, once as the top of the fill and once as the pale
  // line on it, and both must match. The const assertion makes the bubbles fixed triples, so x, y
  // and r are known to be numbers.
  potion: () =>
    solid([{ d: flask, c: ['#f4fcff', '#b8e0ff', '#6a8ad8'], soft: 6 }]) +
    within(
      flask,
      path('M30 148Q80 132 128 148T226 148V240H30z', { fill: lin(['#ffa8f0', '#e83ac0', '#7a0a8a']) }),
      path('M30 148Q80 132 128 148T226 148', { fill: 'none', stroke: '#ffe0fa', 'stroke-width': 6 }),
      ...(
        [
          [92, 186, 9],
          [124, 208, 6],
          [156, 178, 11],
          [176, 206, 6],
          [110, 168, 5],
        ] as const
      ).map(([x, y, r]) => path(oval(x, y, r), { fill: '#fff', opacity: 0.65 })),
    ) +
    line('M74 166C78 146 92 132 108 126', '#fff', 9, { opacity: 0.8 }) +
    solid(
      [
        { d: box(98, 34, 60, 18, 8), c: METAL, soft: 3 },
        { d: 'M108 8H148L144 36H112z', c: ['#e0a05a', '#a85f24', '#5e2c0c'], soft: 3, seam: 5 },
      ],
      { line: 8 },
    ) +
    glint(188, 132, 24),
  'spell-book': () =>
    turn(
      -9,
      128,
      128,
      solid([{ d: 'M58 26H206Q216 26 216 36V222Q216 232 206 232H58Q38 232 38 212V46Q38 26 58 26z', c: VIOLET, soft: 8 }]) +
        path('M58 204H210V222H58Q48 222 48 213T58 204z', { fill: lin(['#fffbe4', '#e8c890']), stroke: INK, 'stroke-width': 4 }) +
        line('M70 28V202', '#3a0f8a', 7) +
        line('M84 42H202V190H84z', '#ffc933', 5) +
        path(oval(143, 116, 42), { fill: lin(['#ffe9a0', '#e58a12']), stroke: INK, 'stroke-width': 5 }) +
        path(star(143, 116, 5, 34, 15), { fill: lin(['#7affe0', '#12a0a8']), stroke: INK, 'stroke-width': 4, 'stroke-linejoin': 'round' }),
      solid([{ d: 'M200 106H232V132H200z', c: METAL, soft: 3 }], { line: 8 }),
    ) + glint(196, 54, 24),
  'crystal-ball': () =>
    halo(128, 104, 126, '#b080ff', 0.8) +
    solid([
      { d: 'M62 196H194L214 236Q128 252 42 236z', c: METAL, soft: 6 },
      { d: oval(128, 108, 90), c: ['#eaf4ff', '#8a8af8', '#3a1a9a'], round: true, soft: 8, seam: 7 },
    ]) +
    each(3, (i) => path(star([96, 160, 128][i]!, [116, 104, 148][i]!, 4, [15, 20, 12][i]!, [5, 6, 4][i]!), { fill: '#fff6c0' })) +
    path('M70 128C96 104 122 152 152 130C172 116 186 124 192 134C180 170 152 186 128 186C104 186 80 170 70 128z', {
      fill: JADE[0],
      opacity: 0.4,
    }) +
    path(oval(92, 66, 30, 17), {
      fill: lin([
        ['#fff', 0, 0.95],
        ['#fff', 1, 0.2],
      ]),
      transform: 'rotate(-34 92 66)',
    }) +
    glint(190, 54, 24),
};
