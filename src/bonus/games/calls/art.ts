import { FRAME, INK, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { halo, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';
import { coin as treasure } from '../../../../assets/draw/treasure.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, hat, mallet, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const five = (['red', 'gold', 'blue', 'green', 'purple'] as const).map(tones);
const coin = (face: Tones, sign: string): Svg =>
  ink(oval(128, 128, 116), 14, { filter: shadow(5, 6, 0.5) }) +
  path(oval(128, 128, 116), { fill: lin(FRAME) }) +
  path(oval(128, 128, 94), { fill: rad(face, [0.4, 0.3, 0.8]), stroke: '#8a4206', 'stroke-width': 5 }) +
  at(52, 52, 0.6, noto(sign));

const rainbow = (): Svg =>
  each(5, (i) => {
    const [rx, ry] = [574 - i * 24, 540 - i * 24];
    return line(
      `M${590 - rx} 560A${rx} ${ry} 0 0 1 ${590 + rx} 560`,
      tones((['red', 'gold', 'green', 'blue', 'purple'] as const)[i]!)[1],
      25,
    );
  });
const potOfGold = (): Svg =>
  halo(128, 90, 130, '#ffe46a', 0.8) +
  solid([
    {
      d: 'M40 106C4 150 30 232 84 238H172C226 232 252 150 216 106z',
      c: ['#7a6a9c', '#3c2c5c', '#180a30'],
      soft: 8,
      gloss: [oval(66, 160, 12, 26)],
    },
  ]) +
  [
    [76, 92],
    [112, 74],
    [150, 76],
    [184, 94],
    [98, 100],
    [134, 98],
    [164, 104],
  ]
    .map(([x, y]) => treasure(x!, y!, 27))
    .join('') +
  solid([{ d: box(24, 100, 208, 30, 15), c: ['#9c8cc0', '#4c3a74', '#241444'], soft: 5 }], { line: 10, drop: false });

const pips: readonly (readonly (readonly [number, number])[])[] = [[[75, 75]], [[46, 46], [104, 104]], [[44, 44], [75, 75], [106, 106]], [[46, 46], [104, 46], [46, 104], [104, 104]], [[44, 44], [106, 44], [75, 75], [44, 106], [106, 106]]]; // prettier-ignore
const die = (face: Tones, sign: Svg): Svg => solid([{ d: box(12, 12, 126, 126, 28), c: face, soft: 8 }], { line: 10 }) + sign;
const ivory: Tones = ['#ffffff', '#f0e8ff', '#b8a0d8'];
const tray = (): Svg => {
  const d = box(14, 14, 872, 442, 60);
  return (
    ink(d, 16, { filter: shadow(10, 14, 0.6) }) +
    path(d, { fill: rad(['#5c3cc0', '#2c1478', '#140644'], [0.5, 0.4, 0.8]) }) +
    metalEdge(d, 16)
  );
};

/** For one die. */
const smallTray = (): Svg => {
  const d = box(10, 10, 130, 130, 36);
  return (
    ink(d, 10, { filter: shadow(6, 8, 0.6) }) + path(d, { fill: rad(['#5c3cc0', '#2c1478', '#140644'], [0.5, 0.4, 0.8]) }) + metalEdge(d, 9)
  );
};

const banner = (cloth: Tones): Svg => {
  const d = 'M14 26H196V330L105 404L14 330z';
  return (
    solid(
      [
        { d, c: cloth, soft: 7 },
        { d: box(2, 10, 206, 24, 12), c: ['#fff6b8', '#ffc933', '#a85a04'], seam: 7 },
      ],
      { line: 11 },
    ) +
    within(
      d,
      each(3, (i) => path(box(24 + i * 62, 30, 34, 380), { fill: '#fff', opacity: 0.07 })),
    ) +
    line('M28 44V322L105 384L182 322V44', '#ffe9a0', 4) +
    path(star(105, 344, 5, 24, 10), { fill: lin(FRAME), stroke: INK, 'stroke-width': 4 })
  );
};
/** The pole that a banner hangs on: 60 × 600. */
const pole = (): Svg =>
  solid(
    [
      { d: box(22, 34, 16, 560, 6), c: ['#f0c078', '#a8642a', '#5c2c10'], dir: [0, 0, 1, 0], soft: 4 },
      { d: 'M30 4L46 30L30 56L14 30z', c: ['#fff6b8', '#ffc933', '#a85a04'], seam: 5 },
      { d: 'M0 598Q6 574 22 576Q34 562 46 576Q58 578 60 598z', c: ['#b88858', '#8a5a38', '#4c2c1c'], seam: 5, soft: 3 }, // earth
    ],
    { line: 9 },
  );
const balloon = (cloth: Tones): Svg =>
  line('M89 222L91 270M141 222L139 270', INK, 7) +
  solid(
    [
      {
        d: 'M115 8C186 8 224 62 222 112C220 168 158 196 146 226H84C72 196 10 168 8 112C6 62 44 8 115 8z',
        c: cloth,
        soft: 9,
        gloss: [oval(62, 74, 16, 30)],
      },
      { d: 'M84 264H146L138 322Q115 332 92 322z', c: ['#f0c078', '#b06a2c', '#5c2c10'], seam: 6 },
    ],
    { line: 11 },
  ) +
  line('M115 12V222M76 20Q44 110 92 222M154 20Q186 110 138 222', cloth[2], 4, { opacity: 0.45 });

export default [
  art('BonusClover', {
    pictures: {
      ...worldOf(613, 'meadow', 'after rain'),
      head: drawing(256, 256, () => coin(tones('green'), 'four-leaf-clover'), { over: 14 }),
      tail: drawing(256, 256, () => coin(tones('purple'), 'top-hat'), { over: 14 }),
      rainbow: drawing(1180, 560, rainbow, { over: 0, maxScale: 1 }),
      pot: symbolDrawing(290, potOfGold),
    },
    songs: { music: songIn('meadow', 613, 126) },
  }),
  art('BonusPips', {
    pictures: {
      ...worldOf(539, 'city', 'violet dusk'),
      ...drawEach(Object.fromEntries(pips.entries()), 'die-', (dots) =>
        drawing(150, 150, () => die(ivory, dots.map(([x, y]) => path(oval(x, y, 12), { fill: rad(['#9a44ee', '#380a80']) })).join('')), {
          over: 10,
        }),
      ),
      'die-star': drawing(
        300,
        300,
        () =>
          at(
            0,
            0,
            2,
            die(tones('gold'), path(star(75, 76, 5, 48, 21), { fill: lin(['#ffffff', '#fff08a']), stroke: INK, 'stroke-width': 6 })),
          ),
        { over: 20 },
      ),
      tray: drawing(900, 470, tray, { over: 30, maxScale: 1.5, slice: [120, 120, 120, 120] }),
      'tray-small': drawing(150, 150, smallTray, { over: 16 }),
    },
    songs: { music: songIn('city', 539) },
    sounds: {
      roll: effect(0.9, -20, (into) => run(into, [66, 70, 64, 72, 67], 0.11, mallet, { length: 0.08 })),
      lands: effect(0.4, -20, (into) => (thump(into, { note: 50 }), clink(into, { note: 84, at: 0.02 }))),
    },
  }),
  art('BonusBanners', {
    pictures: {
      ...worldOf(587, 'castle', 'golden morning'),
      ...drawEach(Object.fromEntries(five.entries()), 'banner-', (cloth) => drawing(210, 420, () => banner(cloth), { over: 12 })),
      pole: drawing(60, 600, pole, { over: 10, slice: [0, 80, 0, 60] }),
      hero: icon('castle', 290),
    },
    songs: { music: songIn('castle', 587) },
    sounds: Object.fromEntries(
      five.map((_, i) => [`horn-${i}`, effect(1, -18, (into) => run(into, [55 + i * 2, 62 + i * 2, 67 + i * 2], 0.14, brass))]),
    ),
  }),
  art('BonusBalloons', {
    pictures: {
      ...worldOf(589, 'clouds', 'pink dawn'),
      ...drawEach(Object.fromEntries(five.entries()), 'balloon-', (cloth) => drawing(230, 340, () => balloon(cloth), { over: 12 })),
    },
    songs: { music: songIn('clouds', 589, 92) },
  }),
  art('BonusSunAndMoon', {
    pictures: { ...worldOf(642, 'clouds', 'violet dusk'), sun: icon('sun-with-face', 290), moon: icon('first-quarter-moon-face', 290) },
    songs: { music: songIn('clouds', 642, 80) },
    sounds: {
      choose: effect(
        1.4,
        -18,
        (into) => (run(into, [72, 76, 79], 0.12, bell), hat(into, { at: 0.4 }), run(into, [79, 76, 72], 0.12, bell, { at: 0.5 })),
      ),
    },
  }),
];
