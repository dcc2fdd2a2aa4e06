import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

/** A basket that is full of something, and a coin with the same on it. */
const hoards = (food: string) => ({
  moreSymbols: {
    hoard: () =>
      noto('basket') +
      [
        [36, 38],
        [124, 38],
        [80, 10],
        [80, 56],
      ]
        .map(([x, y]) => at(x!, y!, 0.4, noto(food)))
        .join(''),
  },
  pictures: { coin: symbolDrawing(96, () => coin(128, 128, 118) + at(50, 46, 0.62, noto(food))), food: icon(food, 64) },
});

export default [
  {
    machine: 376,
    name: 'Acorn Pantry',
    level: 2,
    scenery: 'forest',
    light: 'summer sunbeams',
    frame: 'timber',
    symbols: ['chipmunk', 'chestnut', 'peanuts', 'blueberries', 'bird'],
    tune: { beatsAMinute: 116, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 376 },
    ...hoards('chestnut'),
  },
  {
    machine: 672,
    name: 'Pantry in October',
    level: 22,
    scenery: 'forest',
    light: 'russet autumn',
    frame: 'vine',
    symbols: ['hedgehog', 'chipmunk', 'red-apple', 'fallen-leaf', 'brown-mushroom'],
    tune: { beatsAMinute: 108, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 672 },
    ...hoards('red-apple'),
  },
] satisfies Face[];
