/**
 * The free spins that the orchard brings, as one number: the mode in which the machine plays them. The tens are its fields
 * of reels, the ones its wild reels. Mode 0 are free spins from elsewhere.
 */
export const modeOf = (fields: number, wildReels: number): number => 10 * fields + wildReels;

const reels = 5;
/** Wild are the last reels, so that the first ones still decide. */
export const wildReelsFrom = (count: number): number[] => Array.from({ length: count }, (_, i) => reels - count + i);
export const seriesOf = (mode: number): { readonly fields: number; readonly wildReels: readonly number[] } => ({
  fields: Math.max(1, Math.trunc(mode / 10)),
  wildReels: wildReelsFrom(mode % 10),
});
