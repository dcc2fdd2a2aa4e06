import { glint, halo } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { mallet, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

type Tones = readonly [string, string, string];
const gold: Tones = ['#fff6a8', '#ffbe2a', '#b8620a'];
const red: Tones = ['#ff8a70', '#e02a3c', '#7a0628'];
const skin: Tones = ['#fff0dc', '#ffd0a0', '#d88a58'];

const head = (scarf: Tones): Piece[] => [
  { d: 'M128 12C184 12 198 58 188 100H68C58 58 72 12 128 12z', c: scarf, soft: 7 },
  { d: oval(128, 66, 37, 35), c: skin, round: true, soft: 3, seam: 6 },
  { d: 'M91 60Q92 30 128 30T165 60Q146 40 128 42T91 60z', c: ['#a8683c', '#6a3418', '#3a1808'], soft: 2 },
  { d: oval(114, 68, 5, 6), c: ['#4a2030', '#2b0a3d', '#2b0a3d'], soft: 0 },
  { d: oval(142, 68, 5, 6), c: ['#4a2030', '#2b0a3d', '#2b0a3d'], soft: 0 },
  { d: 'M118 84Q128 92 138 84Q128 100 118 84z', c: ['#ff6a7a', '#e02a4c', '#a00830'], soft: 0 },
];
const body = (dress: Tones): Piece => ({ d: 'M68 96H188C240 126 240 214 200 240Q128 254 56 240C16 214 16 126 68 96z', c: dress, soft: 8 });

/** Her belly is a coin: there is room for its value. */
const coin = (): Svg =>
  solid([
    { d: 'M86 52H170C236 78 248 190 208 238Q128 256 48 238C8 190 20 78 86 52z', c: red, soft: 8 },
    ...head(red).map((piece) => ({ ...piece, transform: 'translate(42 -2) scale(0.67)' })),
    { d: oval(128, 146, 94, 74), c: METAL, round: true, soft: 5, seam: 7 },
  ]);
/** The one that was inside. */
const golden = (): Svg =>
  halo(128, 140, 126, '#ffe46a', 0.8) +
  solid([
    body(gold),
    ...head(['#ffb0e0', '#f04aa0', '#8a0c58']),
    { d: oval(128, 178, 46, 46), c: ['#ffd0f0', '#f04aa0', '#8a0c58'], round: true, seam: 6 },
    { d: oval(128, 178, 17), c: gold, round: true, seam: 5 },
  ]) +
  glint(182, 120, 24);
const upper = (): Svg => solid([...head(red), { d: box(62, 92, 132, 16, 6), c: METAL, soft: 2, seam: 5 }]);
const lower = (): Svg => solid([body(red), { d: oval(128, 176, 52, 44), c: METAL, round: true, seam: 6 }]);

export default [
  {
    machine: 638,
    name: 'Dolls Within Dolls',
    level: 65,
    scenery: 'workshop',
    light: 'red hearth',
    frame: 'lacquer',
    symbols: ['nesting-dolls', 'paintbrush', 'teapot', 'accordion', 'rosette'],
    tune: { beatsAMinute: 110, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 638 },
    moreSymbols: { coin, 'golden-doll': golden },
    pictures: { upper: symbolDrawing(150, upper), lower: symbolDrawing(150, lower) },
    sounds: {
      // Wood on wood.
      knock: effect(0.6, -19, (into) => {
        for (const [at, note] of [
          [0, 60],
          [0.09, 67],
          [0.18, 72],
        ] as const) {
          thump(into, { at, note, to: note - 14, length: 0.09, level: 0.8 });
          mallet(into, { at, note: note + 12, length: 0.3, level: 0.7 });
        }
      }),
    },
  },
] satisfies Face[];
