/** In milliseconds, as the clock counts: `clock.now() + days(3)`. */
export const minutes = (count: number): number => count * 60_000;
export const hours = (count: number): number => count * minutes(60);
export const days = (count: number): number => count * hours(24);
