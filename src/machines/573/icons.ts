export const [wild, scatter] = [0, 1];
/** Each stays on the reels in its own kind of free spins. */
export const sticky = [13, 14] as const;
/** The trigger icon of each panel. */
export const triggers = [15, 16];
export const goldenPanda = 18;
export const priority = [...sticky, ...triggers, wild, scatter];
