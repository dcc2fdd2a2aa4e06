/** The second one only comes with a gong; both count together. */
export const [wild, scatter, gongScatter] = [1, 2, 13] as const;
export const paying = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
/** What a wild becomes when it grows: in the base game, and in free spins. */
export const [wildIconBgExpandedIndex, wildIconFsExpandedIndex] = [14, 15] as const;
export const coin = 16;
export const iconIndexFastCashJackpots: Readonly<Record<number, string>> = { 17: 'mini', 18: 'minor', 19: 'major' };
export const fastCashIconIndexes: readonly number[] = [coin, ...Object.keys(iconIndexFastCashJackpots).map(Number)];

/** Scatters land only on these reels. */
export const middleReels = [1, 2, 3] as const;
/** Between the coins of a board there are only the patterns of a temple wall. */
export const wall = {
  targets: [30, 31],
  groups: [
    [1, 2, 3, 4, 5, 6, 7, 13],
    [8, 9, 10, 11, 12],
  ],
} as const;
