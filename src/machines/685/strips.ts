import type { Grid } from '../../machine/answer.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinsOf } from '../../machine/kit/coins.ts';
import { type ByPercent, drawnByPercent, rotated } from '../../machine/kit/strips.ts';
import type { StripRule } from '../../machine/presentation.ts';
import { range } from '../../runtime/numbers.ts';

export const coinIcons = [25, 26, 27, 29, 30] as const;
export const closedLocker = 32;
export const jackpotIcons = { mini: 31, minor: 33, major: 34, grand: 35 } as const;

/** What runs past in the lockers. */
const coinStrip = [
  32, 34, 26, 32, 26, 27, 25, 29, 29, 29, 32, 25, 25, 32, 26, 25, 27, 32, 26, 32, 25, 25, 32, 26, 30, 30, 29, 26, 32, 30, 32, 26, 25, 32,
  25, 32, 26, 29, 25, 31, 35, 32, 26, 29, 25, 33, 32, 25, 25, 25, 32, 25, 26, 29, 32, 25, 26, 30, 30, 29, 26, 32, 25, 29, 26, 32, 25, 26,
  32, 26,
] as const;

const [wild, anything] = [0, 12];
/** One for each reel. Most places of `anything` bring a padlock, few a wild, and some stay as they are drawn here: a key. */
const regularStrips: Grid = [
  [2, 7, 11, 4, 9, anything, 6, 10, 3, 8, 11, 5, 9, anything, 7, 10],
  [3, 10, 8, anything, 5, 11, 6, 9, 2, 7, anything, 4, 10, 8, 11, 6],
  [4, 9, anything, 11, 2, 6, 10, 8, anything, 5, 7, 11, 3, 9, 10, 6],
  [5, 8, 10, 3, anything, 7, 11, 9, 4, 6, anything, 10, 2, 8, 11, 7],
];
const replacements: Readonly<Record<number, ByPercent>> = {
  [anything]: [
    [45, coinIcons[0]],
    [65, wild],
    [99, 2],
  ],
};

const [manyCoins, jackpotsToo]: Readonly<Record<number, ByPercent>>[] = [
  { [closedLocker]: [[60, coinIcons[3]]] },
  {
    [closedLocker]: [
      [15, jackpotIcons.major],
      [25, jackpotIcons.grand],
    ],
  },
];
const fewLockers = 6;

/** Each of so many lockers is a reel of its own. When they begin to open, more of them hold coins, and the last ones promise jackpots. */
export const lockerStripsRule =
  (lockers: number): StripRule =>
  (strips, spin, random, field) => {
    if (field !== 1) return strips;
    const isFirst = grabGoesOn(spin) && !inGrab(spin);
    const changes = isFirst ? manyCoins! : lockers - coinsOf(spin).length <= fewLockers ? jackpotsToo! : {};
    return range(lockers).map(() => drawnByPercent(rotated(coinStrip, random), changes, random));
  };

/** What runs past while nothing but a spin goes on. */
export const regularStripsRule: StripRule = (strips, spin, random, field) =>
  spin.next === 'spin' && field === 0
    ? strips.map((strip, reel) =>
        regularStrips[reel] ? drawnByPercent(rotated(regularStrips[reel], random), replacements, random) : strip,
      )
    : strips;
