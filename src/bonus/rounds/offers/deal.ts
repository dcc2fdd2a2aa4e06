/** Sixteen things hide sixteen multipliers. The player keeps one, opens the others round by round, and is offered coins in between. */
export const things = 16;
export const multipliers = [1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20, 25, 30, 40, 60, 100];
/** How many are opened in each round. */
export const picksInRound = [5, 4, 3, 2];
/** The choices after the things themselves: the offer, or on with it. In the end: keep, or trade. */
export const [take, decline] = [things, things + 1];
export const letterOf = (thing: number): string => String.fromCodePoint(65 + thing);
export const multiplierToItemId = new Map(multipliers.map((multiplier, id) => [multiplier, id]));
