import { FRAME, INK, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { bevel, glint, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Svg } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { coin } from '../../../../assets/draw/treasure.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, hat, mallet, pluck, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';
import { onCords } from '../hanging.art.ts';

// --- a pyramid of sandstone ----------------------------------------------------------------------------------------

const stone = (): Svg =>
  solid([{ d: box(5, 5, 122, 92, 10), c: ['#ffe8b0', '#d8a050', '#8a5420'], soft: 6 }], { line: 9 }) +
  path(star(66, 51, 8, 26, 12), { fill: '#8a5420', opacity: 0.35 }) +
  line('M18 20H60M74 84H112', '#fff4d0', 3, { opacity: 0.5 });
const hollow = (): Svg =>
  ink(box(5, 5, 122, 92, 10), 9) +
  path(box(5, 5, 122, 92, 10), { fill: lin(['#3a1c10', '#7a4420']) }) +
  line(box(9, 9, 114, 84, 8), '#e8b464', 4);
const sun = (): Svg =>
  path(star(128, 128, 14, 120, 84), { fill: lin(tones('gold')), stroke: INK, 'stroke-width': 10, filter: shadow(5, 4, 0.45) }) +
  path(oval(128, 128, 74), {
    fill: rad(['#fffbd0', '#ffc933', '#e07a0c'], [0.4, 0.3, 0.8]),
    stroke: '#a84c02',
    'stroke-width': 6,
    filter: bevel(5),
  }) +
  line('M98 120Q104 110 112 120M144 120Q152 110 158 120M104 146Q128 168 152 146', '#8a3c04', 8);

// --- the shrine's coins and steps ----------------------------------------------------------------------------------

const tossed = (face: Tones, sign: Svg): Svg =>
  ink(oval(75, 75, 68), 9, { filter: shadow(5, 6, 0.5) }) +
  path(oval(75, 75, 68), { fill: lin(FRAME) }) +
  path(oval(75, 75, 55), { fill: rad(face, [0.4, 0.3, 0.8]), stroke: '#8a4206', 'stroke-width': 3 }) +
  sign;
const moon = (): Svg =>
  path('M92 40A40 40 0 1 0 108 100A34 34 0 1 1 92 40z', { fill: lin(['#ffffff', '#c8d8ff']), stroke: INK, 'stroke-width': 4 });
const step = (): Svg =>
  solid(
    [
      { d: box(4, 16, 110, 52, 7), c: ['#f0a878', '#c05a3c', '#6a2418'], soft: 4 },
      { d: box(0, 4, 118, 18, 6), c: ['#fff0d0', '#e8b878', '#a8683a'], soft: 3, seam: 5 },
    ],
    { line: 8 },
  );

const cane: Tones = ['#c8f07a', '#5cb848', '#1c6a3c'];
/** Holds the steps. */
const bamboo = (): Svg =>
  solid(
    Array.from({ length: 8 }, (_, i) => ({
      d: box(8, 6 + i * 107, 36, 104, 9),
      c: cane,
      dir: [0, 0, 1, 0] as const,
      soft: 4,
      seam: 5,
    })),
    { line: 8 },
  );

/** Before the foot of a cane. */
const ripple = (): Svg =>
  path(oval(60, 18, 56, 14), { fill: '#2c7ea8' }) + line('M6 16A54 13 0 0 0 114 16M30 14A30 7 0 0 0 90 14', '#d8f6ff', 4, { opacity: 0.8 });

// --- nuts on a fir tree --------------------------------------------------------------------------------------------

const shells: Readonly<Record<string, Tones>> = {
  blue: tones('blue'),
  teal: ['#a8fff0', '#1cc4b8', '#08686c'],
  purple: tones('purple'),
  crystal: ['#ffffff', '#b8e8ff', '#6a9cd8'],
  golden: ['#fff6b8', '#ffc933', '#b85a04'],
};
const nut = (shell: Tones): Svg =>
  solid(
    [
      { d: 'M70 18Q126 22 122 78Q118 124 70 134Q22 124 18 78Q14 22 70 18z', c: shell, round: true, soft: 6, gloss: [oval(48, 48, 14, 9)] },
      { d: box(58, 6, 24, 20, 6), c: ['#fff6b8', '#ffb91f', '#a85406'], seam: 5, soft: 2 },
    ],
    { line: 9 },
  ) +
  line('M70 28Q84 74 70 130M44 36Q30 76 50 122M96 36Q110 76 90 122', shell[2], 4, { opacity: 0.6 }) +
  (shell === shells['golden'] || shell === shells['crystal'] ? glint(98, 44, 16) : '');
/** In two halves, with the coins that were in it. */
const cracked = (): Svg => {
  const half = (side: string, turn: number) =>
    group(
      { transform: `${side} rotate(${turn} 70 134)` },
      solid(
        [{ d: 'M70 18Q14 22 18 78Q22 124 70 134L58 112L74 92L56 70L72 46z', c: shells['golden']!, soft: 6, gloss: [oval(42, 52, 10, 14)] }],
        { line: 9 },
      ),
    );
  return (
    half('translate(16 0)', -24) +
    half('translate(164 0) scale(-1 1)', -24) +
    [[90, 58, 22], [70, 92, 24], [110, 92, 24], [90, 116, 24]].map(([x, y, r]) => coin(x!, y!, r!)).join('') // prettier-ignore
  );
};
const tree = (height: number): Svg => {
  const at = (y: number) => Math.round((y * height) / 700);
  const tier = (top: number, half: number, foot: number) =>
    `M360 ${at(top)}Q${n(360 + half * 0.4)} ${at(top + (foot - top) * 0.6)} ${360 + half} ${at(foot)}Q360 ${at(foot + 34)} ${360 - half} ${at(foot)}Q${n(360 - half * 0.4)} ${at(top + (foot - top) * 0.6)} 360 ${at(top)}z`;
  const needles: Tones = ['#5cd88a', '#1c8c54', '#0a4a38'];
  return (
    solid([
      { d: box(322, at(600), 76, at(90), 10), c: ['#c8844a', '#7a441c', '#3c1c08'] },
      { d: tier(390, 346, 620), c: needles, soft: 8 },
      { d: tier(240, 270, 480), c: needles, soft: 8, seam: 8 },
      { d: tier(90, 196, 320), c: needles, soft: 8, seam: 8 },
    ]) + path(star(360, at(70), 5, 54, 24), { fill: lin(tones('gold')), stroke: INK, 'stroke-width': 9 })
  );
};

// --- nests ---------------------------------------------------------------------------------------------------------

const eggTones: readonly Tones[] = [
  ['#ffffff', '#f8e8d0', '#d0a888'],
  ['#fff0d8', '#f0bc84', '#b87a48'],
  ['#f0fbff', '#b8dcf0', '#7aa4c8'],
];
const egg = (shell: Tones): Svg =>
  solid(
    [
      {
        d: 'M60 8C92 8 112 52 112 82C112 112 88 128 60 128C32 128 8 112 8 82C8 52 28 8 60 8z',
        c: shell,
        round: true,
        soft: 6,
        gloss: [oval(42, 44, 11, 17)],
      },
    ],
    { line: 8 },
  ) + each(6, (i) => path(oval(36 + ((i * 29) % 56), 62 + ((i * 17) % 48), 3.5), { fill: shell[2], opacity: 0.6 }));
const straws = (height: number, count: number, seed: number): Svg =>
  each(count, (i) => {
    const [x, lift] = [20 + (i * 232) / (count - 1), ((i * seed) % 31) - 12];
    return line(
      `M${n(x - 16)} ${n(height * 0.5 + lift)}Q${n(x + 24)} ${n(height * 0.8 + lift)} ${n(x + 70)} ${n(height * 0.46 - lift * 0.6)}`,
      ['#ffe08a', '#e0a83c', '#b8782a', '#f4c860'][i % 4]!,
      7,
    );
  });
const bowl = 'M6 60Q165 110 324 60Q318 164 165 166Q12 164 6 60z';
const nest = (): Svg =>
  ink(bowl, 12, { filter: shadow(6, 6, 0.5) }) + path(bowl, { fill: lin(['#c8883a', '#7a4818']) }) + straws(150, 26, 13);
const straw = (): Svg =>
  path('M10 24Q165 82 320 24Q300 88 165 90Q30 88 10 24z', { fill: lin(['#e8b04a', '#a8682a']), stroke: INK, 'stroke-width': 6 }) +
  straws(84, 24, 17);
/** Holds a nest above the grass. */
const post = (): Svg =>
  solid([
    { d: box(108, 10, 34, 204, 8), c: ['#d89a5a', '#8a4e24', '#4a2410'] },
    { d: 'M30 30L108 110V140L8 36z', c: ['#d89a5a', '#8a4e24', '#4a2410'], seam: 5 },
    { d: 'M220 30L142 110V140L242 36z', c: ['#d89a5a', '#8a4e24', '#4a2410'], seam: 5 },
    { d: box(6, 8, 238, 28, 9), c: ['#f0c078', '#a8642a', '#5c2c10'], seam: 5 },
  ]);

const jar = (): Svg =>
  path('M70 70H186Q212 90 212 128V206Q212 236 182 236H74Q44 236 44 206V128Q44 90 70 70z', {
    fill: lin([
      ['#e8fff8', 0, 0.75],
      ['#5ac8c0', 1, 0.55],
    ]),
    stroke: INK,
    'stroke-width': 11,
  }) +
  each(7, (i) => path(oval(76 + ((i * 47) % 108), 120 + ((i * 31) % 88), 9), { fill: rad(['#ffffff', '#e8ff6a', ['#c8ff6a', 1, 0.1]]) })) +
  path(oval(82, 130, 12, 40), { fill: '#fff', opacity: 0.6 }) +
  at(0, 0, 1, solid([{ d: box(60, 36, 136, 40, 12), c: ['#f0c078', '#b06a2c', '#5c2c10'] }], { line: 10 }));

/** Its tail is the lamp. */
const firefly = (): Svg =>
  path(oval(40, 58, 26, 22), { fill: rad(['#ffffff', ['#e8ff6a', 0.5, 0.9], ['#c8ff6a', 1, 0]]) }) +
  solid(
    [
      { d: 'M36 30C14 8 2 18 6 30C10 42 26 44 38 40z', c: ['#ffffff', '#d8f4ff', '#8ac0e0'], soft: 2 },
      { d: 'M44 30C66 8 78 18 74 30C70 42 54 44 42 40z', c: ['#ffffff', '#d8f4ff', '#8ac0e0'], soft: 2 },
      { d: oval(40, 54, 13, 17), c: ['#ffffe0', '#e8ff5a', '#8ac81c'], round: true, soft: 3, seam: 4 },
      { d: oval(40, 34, 11, 12), c: ['#8a6a4a', '#5a3c24', '#2c1a10'], round: true, soft: 3, seam: 4 },
      { d: oval(40, 20, 9, 8), c: ['#ff9a6a', '#d8482c', '#7a1c10'], round: true, soft: 2, seam: 4 },
    ],
    { line: 6, soft: 3 },
  ) +
  line('M36 14Q32 4 25 4M44 14Q48 4 55 4', INK, 3);

export default [
  art('BonusPyramid', {
    pictures: {
      ...worldOf(535, 'desert', 'copper sunset'),
      stone: drawing(132, 102, stone, { over: 12 }),
      hollow: drawing(132, 102, hollow, { over: 8 }),
      sun: symbolDrawing(250, sun),
      scorpion: icon('scorpion', 110),
    },
    songs: { music: songIn('desert', 535) },
    sounds: {
      reveal: effect(0.8, -20, (into) => run(into, [67, 70, 74], 0.07, pluck)),
    },
  }),
  art('BonusShrine', {
    pictures: {
      ...worldOf(602, 'pagoda', 'orange sunset'),
      step: drawing(118, 76, step, { over: 10 }),
      bamboo: drawing(52, 868, bamboo, { over: 10, maxScale: 1.5 }),
      ripple: drawing(120, 36, ripple),
      'coin-sun': drawing(150, 150, () => tossed(tones('red'), at(24, 24, 0.4, sun())), { over: 10 }),
      'coin-moon': drawing(150, 150, () => tossed(tones('blue'), moon()), { over: 10 }),
      rabbit: icon('rabbit-face', 250),
      lantern: icon('red-paper-lantern', 90),
    },
    songs: { music: songIn('pagoda', 602, 92) },
    sounds: {
      toss: effect(0.9, -20, (into) => run(into, [84, 88, 84, 88, 91], 0.12, clink)),
    },
  }),
  art('BonusFireflies', {
    pictures: {
      ...worldOf(571, 'forest', 'teal night'),
      ...onCords,
      lantern: symbolDrawing(250, symbols.lantern),
      jar: symbolDrawing(290, jar),
      firefly: drawing(80, 80, firefly, { over: 8 }),
    },
    songs: { music: songIn('forest', 571, 84) },
    sounds: {
      fly: effect(0.7, -22, (into) => run(into, [79, 81, 83, 84, 86], 0.05, mallet)),
      lands: effect(0.9, -20, (into) => (bell(into, { note: 84 }), sparkle(into, 0.1, 0.5, 6))),
      ...Object.fromEntries(
        Array.from({ length: 8 }, (_, i) => [
          `chirp-${i}`,
          effect(0.5, -26, (into) =>
            run(into, [90 + (i % 4) * 2, 94 - (i % 3), 90 + i], 0.06, hat, { length: 0.05, band: 4200 + i * 260 }),
          ),
        ]),
      ),
    },
  }),
  art('BonusNuts', {
    pictures: {
      ...worldOf(521, 'village', 'blue moonlight'),
      ...drawEach(shells, 'nut-', (shell) => drawing(140, 140, () => nut(shell), { over: 10 })),
      cracked: drawing(180, 150, cracked, { over: 14 }),
      tree: drawing(720, 700, () => tree(700), { over: 16, maxScale: 1.5 }),
      'tree-upright': drawing(720, 960, () => tree(960), { over: 16, maxScale: 1.5 }),
      hammer: symbolDrawing(150, () => noto('hammer')),
    },
    songs: { music: songIn('village', 521, 118) },
    sounds: {
      crack: effect(
        0.5,
        -18,
        (into) => (
          mallet(into, { note: 76, length: 0.09 }),
          hat(into, { length: 0.1, band: 2600, at: 0.02 }),
          hat(into, { length: 0.06, band: 3400, at: 0.09 })
        ),
      ),
    },
  }),
  art('BonusNests', {
    pictures: {
      ...worldOf(594, 'farm', 'pastel spring'),
      ...drawEach(Object.fromEntries(eggTones.entries()), 'egg-', (shell) => drawing(120, 134, () => egg(shell), { over: 8 })),
      nest: drawing(330, 170, nest, { over: 14 }),
      straw: drawing(330, 92, straw, { over: 10 }),
      post: drawing(250, 220, post, { over: 10, slice: [0, 150, 0, 30] }),
      crown: symbolDrawing(110, symbols.crown),
      chick: icon('hatching-chick', 130),
      hen: icon('chicken', 290),
    },
    songs: { music: songIn('farm', 594, 116) },
    sounds: {
      crack: effect(0.4, -20, (into) => (mallet(into, { note: 72, length: 0.05 }), hat(into, { length: 0.09, band: 3000, at: 0.03 }))),
    },
  }),
];
