/** A mode of free spins is called by its ways to win. */
export const modes = [
  { ways: 1024, rows: 4 },
  { ways: 3125, rows: 5 },
] as const;
