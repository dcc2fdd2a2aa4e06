/** Of regular spins. */
export const [wild, moons] = [2, [13, 14, 19]] as const;
/** Of free spins. */
export const [nightWild, nightMoon] = [3, 18] as const;

/** It waxes from the left to the right. */
export const moonOn = (reel: number): number => moons[Math.floor((reel + 1) / 2)] ?? moons.at(-1)!;
