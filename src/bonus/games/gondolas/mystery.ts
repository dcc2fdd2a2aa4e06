import type { Random } from '../../../runtime/random.ts';

const isAllItemsEqual = (values: readonly unknown[]): boolean => values.every((value) => value === values.at(-1));

/** Values for a reel that runs past the eye: no two neighbours are alike, and the first is not the first of the list. */
export function generateNonRepeatableInARow<T>(random: Random, count: number, values: readonly T[] = []): (T | undefined)[] {
  if (isAllItemsEqual(values)) return Array.from({ length: count }, () => values[0]);
  let previous = values[0];
  return Array.from({ length: count }, () => {
    const others = values.filter((value) => value !== previous);
    return (previous = random.pick(others));
  });
}
