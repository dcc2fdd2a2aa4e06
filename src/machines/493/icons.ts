/** Coins with a boot on them, and those that carry a jackpot. */
export const coin = 12;
export const jackpotIcons: Readonly<Record<number, string>> = { 13: 'mini', 14: 'minor', 15: 'major' };
export const cashIcons: readonly number[] = [coin, ...Object.keys(jackpotIcons).map(Number)];
/** Leads on to the next signpost. */
export const compass = 16;
export const campfire = 17;

/** The field on which each cell turns by itself. */
export const independentReels = 1;
