/** What lies in the lighthouse keeper's study, and where. */

import { Random } from '../../runtime/random.ts';

/** Each with its icon and its size in the picture. A thing is known to the server by its place in this list, from "0" on. */
const sizes = {
  // On the boards
  teapot: 98,
  alembic: 96,
  'hourglass-done': 92,
  'crystal-ball': 96,
  telescope: 114,
  compass: 72,
  'old-key': 70,
  candle: 88,
  scroll: 86,
  'top-hat': 96,
  amphora: 110,
  'spiral-shell': 74,
  bell: 76,
  'game-die': 60,
  'nesting-dolls': 98,
  abacus: 98,
  sailboat: 114,
  'magnifying-glass-tilted-left': 84,
  stopwatch: 76,
  camera: 90,
  radio: 100,
  telephone: 98,
  'postal-horn': 96,
  'honey-pot': 92,
  'cheese-wedge': 74,
  'red-apple': 64,
  crab: 84,
  'chess-pawn': 70,
  yarn: 72,
  scissors: 76,
  crown: 88,
  'performing-arts': 100,
  mirror: 98,
  'black-cat': 118,
  mouse: 70,
  microscope: 106,
  boomerang: 76,
  // On the floor
  guitar: 176,
  anchor: 138,
  'long-drum': 118,
  'treasure-chest': 142,
  'teddy-bear': 116,
  broom: 170,
  saxophone: 144,
  'potted-plant': 126,
  // On the beam
  'red-paper-lantern': 92,
  'wind-chime': 90,
  garlic: 66,
  'ring-buoy': 86,
  kite: 100,
} as const;
export type Thing = keyof typeof sizes;
export const things = Object.keys(sizes) as Thing[];
export const sizeOf = (thing: Thing): number => sizes[thing];

/** Something to stand on, or to hang from: from the left to the right end of a height. */
interface Board {
  readonly from: number;
  readonly to: number;
  readonly y: number;
  readonly hangs?: boolean;
  readonly things: readonly Thing[];
}

/** The room in its two shapes. The boards are painted at the same heights. */
export const rooms = {
  lying: {
    size: [1280, 580],
    boards: [
      { from: 400, to: 880, y: 24, hangs: true, things: ['garlic', 'kite', 'red-paper-lantern', 'ring-buoy', 'wind-chime'] },
      { from: 14, to: 372, y: 128, things: ['crown', 'sailboat', 'mouse', 'amphora', 'compass'] },
      { from: 14, to: 372, y: 254, things: ['radio', 'game-die', 'hourglass-done', 'scroll', 'nesting-dolls'] },
      { from: 14, to: 372, y: 380, things: ['spiral-shell', 'top-hat', 'candle', 'old-key', 'telephone'] },
      { from: 908, to: 1266, y: 128, things: ['microscope', 'red-apple', 'camera', 'boomerang', 'honey-pot'] },
      { from: 908, to: 1266, y: 254, things: ['yarn', 'black-cat', 'chess-pawn', 'alembic', 'bell'] },
      { from: 908, to: 1266, y: 380, things: ['postal-horn', 'cheese-wedge', 'mirror', 'scissors', 'abacus'] },
      {
        from: 442,
        to: 838,
        y: 424,
        things: ['telescope', 'crab', 'teapot', 'magnifying-glass-tilted-left', 'crystal-ball', 'stopwatch', 'performing-arts'],
      },
      {
        from: 10,
        to: 1270,
        y: 572,
        things: ['broom', 'teddy-bear', 'guitar', 'treasure-chest', 'long-drum', 'saxophone', 'anchor', 'potted-plant'],
      },
    ],
  },
  upright: {
    size: [700, 1060],
    boards: [
      { from: 20, to: 680, y: 24, hangs: true, things: ['kite', 'garlic', 'red-paper-lantern', 'wind-chime', 'ring-buoy'] },
      { from: 10, to: 196, y: 270, things: ['amphora', 'mouse', 'crown'] },
      { from: 504, to: 690, y: 270, things: ['honey-pot', 'boomerang', 'microscope'] },
      { from: 10, to: 196, y: 402, things: ['game-die', 'sailboat', 'compass'] },
      { from: 504, to: 690, y: 402, things: ['camera', 'red-apple', 'bell'] },
      {
        from: 10,
        to: 690,
        y: 540,
        things: ['radio', 'hourglass-done', 'old-key', 'nesting-dolls', 'scroll', 'alembic', 'chess-pawn', 'black-cat', 'yarn'],
      },
      {
        from: 10,
        to: 690,
        y: 676,
        things: ['top-hat', 'spiral-shell', 'candle', 'telephone', 'scissors', 'postal-horn', 'cheese-wedge', 'mirror', 'abacus'],
      },
      {
        from: 110,
        to: 590,
        y: 826,
        things: ['telescope', 'crab', 'teapot', 'magnifying-glass-tilted-left', 'crystal-ball', 'stopwatch', 'performing-arts'],
      },
      {
        from: 4,
        to: 696,
        y: 1046,
        things: ['broom', 'teddy-bear', 'guitar', 'long-drum', 'treasure-chest', 'saxophone', 'anchor', 'potted-plant'],
      },
    ],
  },
} as const satisfies Record<string, { readonly size: readonly [number, number]; readonly boards: readonly Board[] }>;

/** How far the picture goes on round the room, for wider and higher screens. */
export const around = { lying: [240, 170], upright: [170, 330] } as const;
export type Shape = keyof typeof rooms;
export const paintedSize = (shape: Shape): readonly [number, number] => {
  const [[width, height], [x, y]] = [rooms[shape].size, around[shape]];
  return [width + 2 * x, height + 2 * y];
};

interface Spot {
  /** Its upper left corner in the room. */
  readonly x: number;
  readonly y: number;
}

/** Nobody has put them in order: they stand unevenly, and one before the other. */
export function spotsIn({ boards }: { readonly boards: readonly Board[] }): ReadonlyMap<Thing, Spot> {
  const untidy = new Random(47);
  const spots = new Map<Thing, Spot>();
  for (const { from, to, y, hangs, things: here } of boards) {
    const widths = here.map(sizeOf);
    const gap = (to - from - widths.reduce((sum, width) => sum + width)) / Math.max(1, here.length - 1);
    let x = from;
    here.forEach((thing, i) => {
      const shift = i === 0 || i === here.length - 1 ? 0 : untidy.nextInRange(-9, 10);
      const depth = untidy.next(9);
      spots.set(thing, { x: Math.round(x + shift), y: hangs ? y + 2 * depth : y - widths[i]! + depth });
      x += widths[i]! + gap;
    });
  }
  return spots;
}
