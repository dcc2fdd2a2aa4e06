export const [wild, tip] = [0, 12] as const;
/** They carry a jackpot, and glow. */
export const jackpotIcons: Readonly<Record<number, string>> = { 13: 'mini', 14: 'minor', 15: 'major' };
export const fastCashGlowIconIndexes = Object.keys(jackpotIcons).map(Number);
export const cashIcons: readonly number[] = [tip, ...fastCashGlowIconIndexes];
/** On the first reels nobody sees yet what a coin carries. */
export const fakeIconId = 16;

/** On the roofs there are only dark windows beside the coins. */
export const night = {
  targets: [30, 31],
  groups: [
    [1, 2, 3, 4, 5, 6],
    [7, 8, 9, 10, 11],
  ],
} as const;
