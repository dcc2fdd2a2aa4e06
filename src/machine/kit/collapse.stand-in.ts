import { cellOf, type Grid } from '../answer.ts';

/** What is left of each reel without the `burst` cells, with new icons above it. */
export function collapsed(icons: Grid, burst: readonly string[], fresh: Grid): number[][] {
  const gone = burst.map(cellOf);
  return icons.map((lines, reel) => {
    const left = lines.filter((_, line) => !gone.some((cell) => cell.reel === reel && cell.line === line));
    return [...fresh[reel]!.slice(0, lines.length - left.length), ...left];
  });
}
