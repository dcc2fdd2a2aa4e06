/** The higher ones carry a jackpot, the others coins. */
export const cashIcons = [16, 17, 18, 19, 20, 21, 22, 23];
export const jackpotTiers = ['mini', 'minor', 'major', 'mega'] as const;
export type Tier = (typeof jackpotTiers)[number];
export const jackpotIcons: Readonly<Record<number, Tier>> = { 24: 'mini', 25: 'mini', 26: 'minor', 27: 'minor', 28: 'major', 29: 'mega' };

/** The server counts on after the last of them: each icon has its copies, which it shows where it has replaced another one. */
const [firstPrize, lastPrize, replacedIconOffset] = [16, 29, 14];
export const isReplaced = (icon: number): boolean => icon > lastPrize;
export const knownIcon = (icon: number): number => (isReplaced(icon) ? firstPrize + ((icon - firstPrize) % replacedIconOffset) : icon);

/** In bets, where the server has no other multipliers. */
export const tiers: Readonly<Record<Tier, number>> = { mini: 10, minor: 25, major: 100, mega: 1000 };
export const cashBets: Readonly<Record<number, number>> = { 16: 0.5, 17: 1, 18: 1.5, 19: 2, 20: 3, 21: 5, 22: 8, 23: 10 };

/** While the reels spin, these stand for any of the icons above. */
export const [anyCash, anyPrize] = [14, 15] as const;
const common = { 16: 0.1, 17: 0.1, 18: 0.1, 19: 0.1, 20: 0.1, 21: 0.1, 22: 0.1 };
export const passingIcons: Readonly<Record<number, Readonly<Record<number, number>>>> = {
  [anyCash]: { ...common, 23: 0.08, 24: 0.08, 25: 0.05, 26: 0.05, 27: 0.02, 28: 0.02 },
  [anyPrize]: { ...common, 23: 0.06, 24: 0.08, 25: 0.05, 26: 0.05, 27: 0.02, 28: 0.02, 29: 0.02 },
};
