import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { hideCoins } from '../../machine/kit/coins.ts';
import { rotations } from '../../machine/kit/strips.ts';
import type { IconRule } from '../../machine/presentation.ts';
import { replaceIcon } from '../../machine/screen.ts';
import { keyIcon } from './keys.ts';

/** The field on which the chips of a stopped train are won: each of its cells is a reel. */
export const board = 1;
export const [chip, emptyIcon] = [11, 31];
export const iconOfJackpot = { minor: 28, major: 29 } as const;
export const paying = [2, 3, 4, 5, 6, 7, 8, 9, 10];

const [firstDim, dimMinor, dimMajor, dimChip] = [19, 32, 33, 34];
/** Symbols that win nothing on the board, and chips that the train has left behind. */
export const dimmed = {
  ...Object.fromEntries(paying.map((icon, i) => [firstDim + i, icon])),
  [dimMinor]: iconOfJackpot.minor,
  [dimMajor]: iconOfJackpot.major,
  [dimChip]: chip,
};

const [length, keyAt] = [53, 26];
const strip = Array.from({ length }, (_, i) => (i === keyAt ? keyIcon : i % 6 === 3 ? chip : firstDim + ((4 * i) % paying.length)));
export const boardStrips = rotations(strip, 15, board);

/** Where neither a chip nor a key lands, a dim symbol does. */
export const dimStops: IconRule = (grid, spin, field) => {
  const dim = (reel: number, line: number) => firstDim + (spin.fields[field]![reel]![line]! % paying.length);
  return field === board ? grid.map((lines, reel) => lines.map((icon, line) => (icon === emptyIcon ? dim(reel, line) : icon))) : grid;
};

/** No train has stopped for the chips on the reels, so they are worth nothing. */
export const leaveChips = (spin: Spin) =>
  !grabGoesOn(spin) &&
  spin.playing.includes(0) &&
  cells(spin, chip).map((cell) => {
    const held = spin.values.find(({ position }) => position === keyOf(cell))?.value;
    return [hideCoins([keyOf(cell)]), replaceIcon(cell, held === 'minor' ? dimMinor : held === 'major' ? dimMajor : dimChip)];
  });
