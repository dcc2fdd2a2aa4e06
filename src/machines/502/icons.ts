/** What is engraved on the coins of the tower, and how many bets that is. */
export const chips: Readonly<Record<number, number>> = { 12: 1, 13: 2, 14: 3, 15: 5, 16: 10 };
export const cashIcons = Object.keys(chips).map(Number);
/** Rings in free spins, and the wins that have led there are paid again. */
export const bell = 17;
/** A mission counts one of these: bells, doves, clocks, candles, keys and scrolls. */
export const missionIcons = [2, 3, 4, 5, 6, 7] as const;

export const tiers = { minor: 25, major: 100, grand: 1000 } as const;
/** The reels of this machine, and all coins that they can hold. */
export const [reels, rows] = [5, 3] as const;
