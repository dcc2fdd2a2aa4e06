/**
 * Worlds that are less kind than ours. `pause`: every event is switched on, and none has a season now. `alone`: somebody new, for whom
 * half of all features are switched off. `late`: the code of each feature takes some seconds.
 */
const worlds = ['pause', 'alone', 'late'] as const;
export type World = (typeof worlds)[number];

/** `WORLD=pause npm start`, `WORLD=late npm test month` */
let world = worlds.find((one) => typeof process !== 'undefined' && process.env['WORLD'] === one);
export const isIn = (one: World): boolean => world === one;
/** For a test that knows where it wants to be; without a world it is back in ours. */
export const moveTo = (one?: World): void => void (world = one);
