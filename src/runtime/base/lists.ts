/** Tells which of two comes first, as `sort` wants it. */
export type Order<T> = (one: T, other: T) => number;

export const by =
  <T>(key: (entry: T) => string | number): Order<T> =>
  (one, other) => {
    const [a, b] = [key(one), key(other)];
    return a < b ? -1 : a > b ? 1 : 0;
  };
export const descending =
  <T>(order: Order<T>): Order<T> =>
  (one, other) =>
    order(other, one);

/** `sorted(players, descending(by(({ score }) => score)), by(({ name }) => name))`: names decide only where scores are equal. */
export const sorted = <T>(list: Iterable<T>, ...orders: readonly Order<T>[]): T[] =>
  [...list].sort((one, other) => {
    for (const order of orders) {
      const result = order(one, other);
      if (result !== 0) return result;
    }
    return 0;
  });

export function sequenceEqual<T>(first: readonly T[], second: readonly T[], equal: (one: T, other: T) => boolean = Object.is): boolean {
  return first.length === second.length && first.every((entry, i) => equal(entry, second[i]!));
}
