/** Groups of players for whom the server switches a feature on, by the numbers that it sends. */
export const segments = {
  DOORS_GAME: 1001,
  SNAKES_AND_LADDERS: 1002,
  COLLECTIBLESFTUE: 1003,
} as const;
