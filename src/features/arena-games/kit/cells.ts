/** What the server numbers, such as cells, after a move that has changed some of it. */
export const newest = <T extends { readonly index: number }>(before: readonly T[], now: readonly T[]): T[] => [
  ...before.filter(({ index }) => !now.some((one) => one.index === index)),
  ...now,
];
