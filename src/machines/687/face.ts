import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { GOLD, label } from '../../../assets/draw/letters.ts';
import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, ring } from '../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../assets/draw/solid.ts';
import { line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawEach, drawing } from '../../../assets/package.ts';
import { clink, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const crust: Tones = ['#ffe0a0', '#e89a3c', '#94480c'];
const cheese: Tones = ['#fff4a8', '#ffcc3c', '#e08a14'];
const sausage: Tones = ['#ff9a7a', '#e0382c', '#8c0c1c'];
const basil: Tones = ['#c8ff8a', '#3cb42c', '#0c6428'];

const pizza = (rim: Tones, toppings: readonly Piece[]): Svg =>
  solid([
    { d: oval(128, 128, 112), c: rim, round: true, soft: 8 },
    { d: oval(128, 128, 88), c: ['#ff8a5a', '#e04a24', '#a01c0c'], soft: 2 },
    { d: oval(128, 126, 82), c: cheese, round: true, soft: 5 },
    ...toppings,
  ]);
const slices = ring(128, 126, 5, 50).map(([x, y]): Piece => ({ d: oval(x, y, 19), c: sausage, round: true, soft: 3, seam: 4 }));
const leaves = ring(128, 126, 5, 52, -54).map(([x, y], i): Piece => ({
  d: 'M-18 0Q0 -18 20 0Q0 16 -18 0z',
  c: basil,
  soft: 2,
  seam: 4,
  transform: `translate(${x} ${y}) rotate(${i * 72})`,
}));
const olive: Piece = { d: oval(128, 126, 15), c: ['#8a7aa8', '#3c2c5c', '#1c1030'], round: true, seam: 4 };

const more = (count: number) => (): Svg => noto('timer-clock') + label(`+${count}`, 128, 186, 120, { fill: GOLD });

const metals: Readonly<Record<string, Tones>> = {
  clay: ['#ffc8a0', '#d0703c', '#74300c'],
  iron: ['#f0f4ff', '#90a0bc', '#3c4a68'],
  golden: ['#fff8b0', '#ffc02a', '#a85c08'],
};
/** The mouth of an oven, as large as a cell. */
const mouth = ([light, full, dark]: Tones): Svg =>
  line(box(8, 8, 134, 122, 26), INK, 18) +
  line(box(8, 8, 134, 122, 26), dark, 12) +
  line(box(8, 7, 134, 121, 26), full, 8) +
  line(box(10, 8, 130, 118, 24), light, 2.5);
/** The left half of its door. */
const door = (): Svg =>
  solid(
    [
      { d: box(4, 4, 70, 130, 10), c: ['#8a7468', '#54403c', '#2a1a20'], soft: 4 },
      { d: box(14, 26, 38, 76, 10), c: ['#fff0a0', '#ff9a2c', '#c8380c'], soft: 2, seam: 5 },
      { d: box(58, 44, 10, 42, 5), c: ['#fff6c8', '#e0a83c', '#8a5410'], soft: 2, seam: 4 },
    ],
    { line: 7, drop: false },
  );

export default [
  {
    machine: 687,
    name: 'Crusty Slice',
    level: 1,
    scenery: 'kitchen',
    light: 'brick oven red',
    frame: 'stone',
    symbols: ['pizza', 'spaghetti', 'tomato', 'olive', 'cheese-wedge'],
    tune: { beatsAMinute: 93, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 1687 },
    moreSymbols: {
      plain: () => pizza(crust, [olive]),
      pepperoni: () => pizza(crust, [...slices, olive]),
      deluxe: () => pizza(['#fff8b0', '#ffc02a', '#c0700c'], [...slices, ...leaves, olive]) + glint(196, 62, 28),
      'more-1': more(1),
      'more-2': more(2),
    },
    pictures: { ...drawEach(metals, 'mouth-', (metal) => drawing(150, 138, () => mouth(metal))), door: drawing(78, 138, door) },
    sounds: {
      // Iron doors, one after the other.
      doors: effect(0.8, -18, (into) => {
        for (const at of [0, 0.12, 0.2]) {
          thump(into, { at, note: 55, to: 36, length: 0.16, level: 0.9 });
          clink(into, { at: at + 0.03, note: 80, level: 0.5 });
        }
      }),
    },
  },
] satisfies Face[];
