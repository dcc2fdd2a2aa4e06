/** The whole numbers from 0 that are below `count`. */
export const range = (count: number): number[] => [...Array(count).keys()];

export const sum = (numbers: readonly number[]): number => numbers.reduce((all, number) => all + number, 0);

/** The nearest number from `least` to `most`. */
export const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));
