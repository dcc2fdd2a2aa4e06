/** In bets, for the levels of every lodger. */
export const levelWins = [1, 4] as const;
/** By lodger. */
export const partySpins = [5, 7, 9, 12] as const;
