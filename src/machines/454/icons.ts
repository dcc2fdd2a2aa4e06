const range = (first: number, last: number): number[] => Array.from({ length: last - first + 1 }, (_, i) => first + i);

export const [scatter, mask, wild] = [1, 2, 3];
/** What the scatters are while free spins run. */
export const spotlight = 17;
/** The symbols that pay most, once a milestone has made them wild: in the order of their ranks. */
export const stars = range(18, 22);
/** All other wilds of free spins: each is another act of the carnival. */
export const acts = range(23, 28);
export const wildIcons = [wild, spotlight, ...stars, ...acts];
export const respinIcons = range(29, 39);
