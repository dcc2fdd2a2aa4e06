/** By the mode of its free spins: the more nets, the fewer spins, and in each of them so many wilds. */
export const trips = [
  { mode: 1, freeSpins: 12, wilds: 1 },
  { mode: 2, freeSpins: 8, wilds: 2 },
  { mode: 3, freeSpins: 5, wilds: 3 },
] as const;
export const wildsInMode: Readonly<Record<number, number>> = Object.fromEntries(trips.map(({ mode, wilds }) => [mode, wilds]));
/** As many nets as wilds. */
export const netsInMode = (mode: number): number => wildsInMode[mode] ?? 1;
