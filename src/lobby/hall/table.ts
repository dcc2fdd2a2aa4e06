/** Things that stand beside each other in the hall, across the way in which it scrolls. */
export interface Line<G, I> {
  /** As high as the hall; nothing else stands in its line. */
  readonly item?: I;
  /** As large as four others. */
  readonly large?: G;
  readonly small: readonly G[];
}

/** Lines of machines between two other things, so that one of them is always near. */
const apart = 3;

/**
 * Places machines, and other things between them, in the order in which they come. There is room for `lanes` machines
 * side by side; beside a large one the smaller ones stand in two rows.
 */
export function lines<G, I>(items: readonly I[], games: readonly G[], lanes: number, isLarge: (game: G) => boolean): Line<G, I>[] {
  const placed: Line<G, I>[] = [];
  const small = games.filter((game) => !isLarge(game));
  const large = games.map((game, place) => ({ game, place })).filter(({ game }) => isLarge(game));
  const take = (count: number) => small.splice(0, count);
  let others = 0;
  for (let line = 0; small.length + large.length > 0 || others < items.length; line++) {
    const item = line % apart === 0 || small.length + large.length === 0 ? items[others] : undefined;
    if (item) {
      others++;
      placed.push({ item, small: [] });
    }
    const isTurnOfLarge = large[0] && (small.length === 0 || games.length - small.length - large.length >= large[0].place);
    if (isTurnOfLarge) placed.push({ large: large.shift()!.game, small: take(2 * (lanes - 2)) });
    else if (small.length > 0) placed.push({ small: take(lanes) });
  }
  return placed;
}
