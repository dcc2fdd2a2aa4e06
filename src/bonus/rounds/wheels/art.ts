import type { Metal, Tones } from '../../../../assets/draw/colours.ts';
import { FRAME, INK } from '../../../../assets/draw/colours.ts';
import { glint, halo, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, ring } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { heaps } from '../../../../assets/draw/treasure.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, chord, clink, mallet, pluck, reed, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { hub, lamp, rim } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';
import { wheelPictures } from './wheel.art.ts';

const metals = {
  bronze: ['#ffe8b0', '#d89a4a', '#96581c', '#4c2408', '#e8b468'],
  golden: FRAME,
  silver: ['#ffffff', '#ccd6ea', '#7a88a8', '#38425e', '#e4ecf8'],
} satisfies Record<string, Metal>;
const faces: Readonly<Record<keyof typeof metals, Tones>> = {
  bronze: ['#ffd8a8', '#c8743a', '#6a300c'],
  golden: ['#fff6b8', '#ffb928', '#b05c04'],
  silver: ['#ffffff', '#a4b8e0', '#46588c'],
};
const medal = (place: number, metal: Metal, face: Tones): Svg =>
  hub(metal, face) + at(45, 42, 0.35, noto(`${['1st', '2nd', '3rd'][place - 1]}-place-medal`));

// --- a ship --------------------------------------------------------------------------------------------------------

const glass: Tones = ['#e8fff8', '#5ad0a8', '#127058'];
const bottle = (): Svg =>
  solid(
    [
      {
        d: 'M52 34V8H76V34Q104 48 104 84V124Q104 138 88 138H40Q24 138 24 124V84Q24 48 52 34z',
        c: glass,
        soft: 7,
        gloss: [oval(42, 84, 6, 26)],
      },
      { d: box(49, 0, 30, 18, 5), c: ['#f0c890', '#b0703a', '#5c2c10'], seam: 5, soft: 3 },
      { d: 'M42 76L86 66L92 116L48 124z', c: ['#fffbe8', '#f4dca8', '#c8965a'], seam: 5, soft: 3 },
    ],
    { line: 9 },
  ) + line('M52 86L80 80M54 98L82 92M56 110L76 106', '#a8683a', 4);
const helm = (): Svg => hub(metals.bronze, ['#f4c07a', '#a8643a', '#5c2a14']) + at(38, 38, 0.41, symbols.anchor());
const spokes = (x: number, y: number): Svg =>
  ink(oval(x, y, 15), 5) + path(oval(x, y, 14), { fill: rad(['#f8d8a0', '#a8602c', '#4c200c'], [0.36, 0.3, 0.8]) });
const cards = (): Svg =>
  each(3, (i) =>
    turn(
      -20 + i * 20,
      128,
      240,
      path(box(76, 46, 104, 150, 14), {
        fill: lin(
          [
            ['#ffffff', '#d8e8ff'],
            ['#fff4c8', '#ffc84a'],
            ['#ffffff', '#ffd0e8'],
          ][i]!,
        ),
        stroke: INK,
        'stroke-width': 10,
        filter: shadow(4, 4, 0.4),
      }),
    ),
  );

// --- a vault -------------------------------------------------------------------------------------------------------

const steel: Metal = ['#f4f8ff', '#a8b8d0', '#5c6c8c', '#242c48', '#d0dcf0'];
const frame = (): Svg =>
  ink(oval(345, 345, 334), 14, { filter: shadow(10, 12, 0.6) }) +
  path(oval(345, 345, 332), { fill: lin(['#8a9cc0', '#3c4a6c', '#1c2440']) }) +
  ring(345, 345, 12, 317)
    .map(([x, y]) => ink(oval(x, y, 12), 5) + path(oval(x, y, 11), { fill: rad(['#ffffff', '#8a9cc0', '#2c3858'], [0.36, 0.3, 0.8]) }))
    .join('');
const handle = (): Svg =>
  each(5, (i) =>
    turn(
      i * 72,
      115,
      115,
      solid(
        [
          { d: box(104, 6, 22, 110, 9), c: steel.slice(0, 4), soft: 4 },
          { d: oval(115, 16, 16), c: ['#ffc8a0', '#e0602c', '#7a2408'], round: true, seam: 5 },
        ],
        { line: 8, drop: false },
      ),
    ),
  ) +
  ink(oval(115, 115, 48), 8) +
  path(oval(115, 115, 46), { fill: lin(steel) }) +
  path(oval(115, 115, 30), { fill: rad(['#fff0a0', '#f0a020', '#8a4408'], [0.4, 0.3, 0.8]), stroke: '#242c48', 'stroke-width': 4 });
const padlock = (): Svg =>
  solid([
    { d: 'M70 120V84Q70 30 128 30Q186 30 186 84V120H158V86Q158 58 128 58Q98 58 98 86V120z', c: ['#ffffff', '#a8b8d0', '#4c5c7c'] },
    { d: box(46, 112, 164, 116, 22), c: ['#fff0a0', '#f0a020', '#9c4c08'], seam: 8, soft: 7 },
    {
      d: 'M128 146Q146 146 146 164Q146 174 138 180L144 208H112L118 180Q110 174 110 164Q110 146 128 146z',
      c: ['#5c2c10', '#3c1808'],
      seam: 3,
    },
  ]);

// --- tigers --------------------------------------------------------------------------------------------------------

const collars: readonly Tones[] = [
  ['#ffd0b0', '#f05a2c', '#8a1c0c'],
  ['#d0f0ff', '#2c94f0', '#0c348c'],
  ['#d8ffb8', '#3cb83c', '#0c5c28'],
  ['#f0d0ff', '#a84af0', '#4c0c8c'],
];
const tiger = ([light, full, dark]: Tones): Svg =>
  ink(oval(128, 128, 116), 12, { filter: shadow(5, 5, 0.45) }) +
  path(oval(128, 128, 114), { fill: lin(FRAME) }) +
  path(oval(128, 128, 98), { fill: rad([light, full, dark], [0.5, 0.35, 0.7]), stroke: dark, 'stroke-width': 4 }) +
  at(42, 40, 0.67, noto('tiger-face'));
const paw = (): Svg =>
  halo(128, 128, 110, '#ffd84a', 0.6) +
  solid([
    {
      d: 'M128 120Q176 120 186 172Q190 216 156 214Q128 204 100 214Q66 216 70 172Q80 120 128 120z',
      c: ['#fff0a0', '#ffb020', '#a85408'],
      soft: 8,
    },
    ...[
      [62, 108, 20, 28],
      [104, 68, 20, 30],
      [152, 68, 20, 30],
      [194, 108, 20, 28],
    ].map(([x, y, rx, ry]) => ({ d: oval(x!, y!, rx!, ry), c: ['#fff0a0', '#ffb020', '#a85408'] as Tones, soft: 6 })),
  ]);
const leaf = (x: number, y: number, degrees: number): Svg =>
  turn(
    degrees,
    x,
    y,
    solid(
      [
        {
          d: `M${x} ${y}Q${x + 10} ${y - 22} ${x + 40} ${y - 14}Q${x + 36} ${y + 12} ${x} ${y}z`,
          c: ['#c8f07a', '#3cac44', '#0c5c34'],
          soft: 3,
        },
      ],
      { line: 6, drop: false },
    ) + line(`M${x + 4} ${y - 2}L${x + 32} ${y - 9}`, '#e8ffb0', 2.5),
  );
/** A twisted vine on bark, with leaves and a place for the multiplier. */
const liana = (): Svg =>
  solid([{ d: box(8, 16, 374, 66, 24), c: ['#4c7a4c', '#24502c', '#0c2c1c'], soft: 6 }], { line: 9 }) +
  line('M20 50Q52 22 84 50T148 50T212 50T276 50', '#8a5a2c', 13) +
  line('M20 46Q52 18 84 46T148 46T212 46T276 46', '#d89a5a', 5) +
  leaf(118, 42, -30) +
  leaf(150, 60, 60) +
  leaf(196, 38, -10) +
  leaf(232, 62, 50) +
  solid([{ d: box(272, 14, 106, 70, 26), c: ['#c88a4a', '#8a5424', '#4c2a0c'], seam: 5, soft: 6 }], { line: 8 });
const selection = (): Svg =>
  line(box(8, 10, 374, 76, 30), '#fff6a0', 8, { filter: shadow(0, 6, 0.2) }) + glint(40, 20, 22) + glint(352, 76, 18);

const tick = (note: number) => effect(0.1, -25, (into) => mallet(into, { note, length: 0.06 }));

export default [
  art('RoundPodium', {
    pictures: {
      ...worldOf(297, 'stadium', 'magenta spotlights'),
      ...wheelPictures({
        sectors: 8,
        tones: faces,
        metal: FRAME,
        knob: [
          ['#ff9c8c', '#e0344a', '#7a0c2c'],
          ['#ffffff', '#ffd84a', '#c86a08'],
        ],
      }),
      ...Object.fromEntries(
        (['golden', 'silver', 'bronze'] as const).flatMap((name, i) => [
          [`rim-${name}`, drawing(600, 600, () => rim(metals[name], 16, lamp('#ffffff', faces[name][1])), { over: 10, maxScale: 1.5 })],
          [`medal-${name}`, drawing(180, 180, () => medal(i + 1, metals[name], faces[name]), { over: 12 })],
        ]),
      ),
      cup: icon('trophy', 290),
    },
    songs: { music: songIn('stadium', 297, 126) },
    sounds: {
      tick: tick(78),
      opening: effect(1, -18, (into) => run(into, [67, 72, 76, 79], 0.11, reed, { length: 0.3 })),
      fanfare: effect(
        2.4,
        -18,
        (into) => (run(into, [72, 72, 76, 79], 0.16, bell), chord(into, [72, 76, 79, 84], reed, { at: 0.7, length: 1.2 })),
      ),
    },
  }),
  art('RoundShip', {
    pictures: {
      ...worldOf(424, 'ocean', 'orange sunset'),
      ...wheelPictures({
        sectors: 8,
        // Like the boxes that they multiply.
        tones: {
          wild: ['#e0b8ff', '#8c3ce0', '#3c1080'],
          field: ['#b0fff4', '#18b0b4', '#0b4878'],
          spins: ['#fff6b8', '#ffb02e', '#c0480a'],
        },
        metal: metals.bronze,
        knob: [
          ['#fff6b8', '#ffb928', '#a85406'],
          ['#ff9c8c', '#e0344a', '#7a0c2c'],
        ],
        onRim: (x, y, i) => (i % 2 ? '' : spokes(x, y)),
      }),
      hub: drawing(180, 180, helm, { over: 12 }),
      bottle: drawing(128, 140, bottle, { over: 8 }),
      wild: symbolDrawing(130, symbols.wild),
      field: symbolDrawing(130, cards),
      spins: icon('world-map', 290),
      picks: symbolDrawing(130, () => noto('backhand-index-pointing-up')),
      ship: icon('sailboat', 260),
    },
    songs: { music: songIn('ocean', 424, 118) },
    sounds: {
      tick: tick(70),
      cork: effect(0.3, -21, (into) => run(into, [72, 84], 0.05, mallet, { length: 0.08 })),
      find: effect(0.8, -20, (into) => run(into, [74, 78, 81], 0.08, pluck)),
      gull: effect(1, -28, (into) => run(into, [88, 86, 84], 0.22, reed, { length: 0.18, to: 80 })),
    },
  }),
  art('RoundVault', {
    pictures: {
      ...worldOf(40, 'vault', 'amber lamplight'),
      ...wheelPictures({
        sectors: 12,
        tones: {
          coins: ['#fff0c0', '#d8a040', '#7a4c10'],
          key: ['#ffffff', '#b8c8e0', '#5c6c90'],
          mini: ['#c8ffb0', '#34a83c', '#0c5020'],
          minor: ['#b8e8ff', '#2c84e0', '#0c3484'],
          major: ['#ecc8ff', '#9434e0', '#40087c'],
          grand: ['#ffc0b0', '#e02c3c', '#74081c'],
        },
        metal: steel,
        knob: [
          ['#ffc8a0', '#e0602c', '#7a2408'],
          ['#fff6b8', '#ffb928', '#a85406'],
        ],
      }),
      frame: drawing(690, 690, frame, { over: 16, maxScale: 1.5 }),
      handle: drawing(230, 230, handle, { over: 10 }),
      lock: symbolDrawing(70, padlock),
      key: symbolDrawing(300, () => noto('old-key')),
      bars: symbolDrawing(290, heaps[4]!),
    },
    songs: { music: songIn('vault', 40, 110) },
    sounds: {
      tick: effect(0.14, -25, (into) => clink(into, { note: 82 })),
      unlock: effect(1.2, -18, (into) => (run(into, [72, 72, 79, 84], 0.12, clink), sparkle(into, 0.5, 0.5, 10))),
    },
  }),
  art('RoundTigers', {
    pictures: {
      ...worldOf(367, 'jungle', 'emerald night'),
      ...wheelPictures({
        sectors: 8,
        tones: {
          amber: ['#fff0a0', '#f0a020', '#9c4c08'],
          jade: ['#c8ffb0', '#34a83c', '#0c5020'],
          ruby: ['#ffb0a0', '#e0483c', '#7a140c'],
          night: ['#b8b8ff', '#4c44c0', '#1c1464'],
        },
        metal: FRAME,
        knob: [
          ['#ffd0b0', '#f05a2c', '#8a1c0c'],
          ['#fff6b8', '#ffb928', '#a85406'],
        ],
        onRim: lamp('#ffffff', '#ffb020'),
      }),
      ...drawEach(Object.fromEntries(collars.entries()), 'tiger-', (tones) => symbolDrawing(290, () => tiger(tones))),
      paw: symbolDrawing(230, paw),
      liana: drawing(390, 96, liana, { over: 8 }),
      selection: drawing(390, 96, selection, { over: 12 }),
    },
    songs: { chase: songIn('jungle', 368, 132), music: songIn('jungle', 367, 108) },
    sounds: {
      tick: tick(74),
      step: effect(0.4, -21, (into) => run(into, [67, 71], 0.08, mallet)),
      grows: effect(1.5, -20, (into) => run(into, [67, 69, 71, 72, 74, 76, 79, 81, 83, 84], 0.13, pluck)),
      roar: effect(
        1,
        -18,
        (into) => (reed(into, { note: 60, to: 55, length: 0.8, tremolo: [26, 0.7] }), brass(into, { note: 67, length: 0.6 })),
      ),
    },
  }),
];
