import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { type ByPercent, drawnByPercent, rotated } from '../../machine/kit/strips.ts';
import type { StripRule } from '../../machine/presentation.ts';
import type { Random } from '../../runtime/random.ts';

export const coin = 12;
export const iconOfJackpot = { mini: 13, minor: 14, major: 15, grand: 16 } as const;

const { mini, minor, major, grand } = iconOfJackpot;
/** What a bowl of cream may turn into while it runs past. */
const jackpotProbability: Readonly<Record<number, ByPercent>> = {
  [coin]: [
    [2, grand],
    [7, major],
    [17, minor],
    [35, mini],
  ],
};
const none = -1;
const trayCells = 15;
const coinGrabStrip = [coin, none, none, coin, none, none, none, coin, none, coin, none, none];
/** Of reels and their icons, for spins and free spins: the best of the garden, and plenty of cream. */
const fakeReels: Readonly<Record<number, readonly number[]>> = {
  0: [2, 8, coin, 5, 9, 3, 10, 7, coin, 4, 11, 6],
  2: [3, 7, 10, coin, 2, 9, 5, coin, 8, 4, 11, 6],
  4: [4, 9, coin, 6, 11, 2, coin, 8, 3, 10, 5, 7],
};

const withJackpots = (strip: readonly number[], random: Random) => drawnByPercent(strip, jackpotProbability, random);

/** Each cell of the tray is a reel, and begins elsewhere on the same strip. */
export const coinGrabFakeReels: StripRule = (strips, spin, random) =>
  grabGoesOn(spin) ? Array.from({ length: trayCells }, () => withJackpots(rotated(coinGrabStrip, random), random)) : strips;

export const spinFakeReels: StripRule = (strips, { next }, random) =>
  next === 'spin' || next === 'freeSpin'
    ? strips.map((strip, reel) => (fakeReels[reel] ? withJackpots(fakeReels[reel], random) : strip))
    : strips;
