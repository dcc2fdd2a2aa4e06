/** The whole numbers from 0 that are below `count`. */
export const range = (count: number): number[] => [...Array(count).keys()];

export const sum = (numbers: readonly number[]): number => numbers.reduce((all, number) => all + number, 0);
