/** Things that stand beside each other in the hall, across the way in which it scrolls. */
export interface Line<G, I> {
  /** As high as the hall; nothing else stands in its line. */
  readonly item?: I;
  /** As large as four others. */
  readonly large?: G;
  readonly small: readonly G[];
  /** A page of the table begins here, however much room the last one has left. */
  readonly isPageBreak?: boolean;
}

/** Lines of machines between two other things, so that one of them is always near. */
const apart = 4;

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
    const item = line % apart === apart - 1 || small.length + large.length === 0 ? items[others] : undefined;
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

/**
 * The lines of `now`, but those `seen` of before keep their places: nothing moves under the finger because something else has come
 * late. That stands behind them until the hall is arranged anew. If the machines are others, all lines are placed as `now` says.
 */
export function keepPlaces<L extends { readonly item?: unknown }>(
  seen: readonly L[],
  now: readonly L[],
  isSame: (one: L, other: L) => boolean,
): readonly L[] {
  const rest = [...now];
  const kept: L[] = [];
  for (const line of seen) {
    const at = rest.findIndex((other) => (line.item ? isSame(line, other) : !other.item));
    if (!line.item && !(rest[at] && isSame(line, rest[at]))) return now;
    if (at >= 0) kept.push(...rest.splice(at, 1));
  }
  return [...kept, ...rest];
}

interface ClubPages<I> {
  readonly lanes: number;
  readonly columnsPerPage: number;
  /** What the room's title leaves over. */
  readonly firstPageColumns: number;
  /** One for each page, as far as they go. It stands at the page's end, and takes the room of two columns. */
  readonly items?: readonly I[];
  /** Stands before each page but the first. */
  readonly separator: (hasNewLabel: boolean) => I;
}

/** The club's machines page by page, each filled row by row. Empty places fill up the last page. */
export function clubLines<G extends { readonly isComingSoon: boolean }, I>(
  games: readonly G[],
  { lanes, columnsPerPage, firstPageColumns, items = [], separator }: ClubPages<I>,
): Line<G | undefined, I>[] {
  const placed: Line<G | undefined, I>[] = [];
  const left = [...games];
  for (let page = 0; left.length > 0; page++) {
    const item = items[page];
    const columns = Math.max(1, (page === 0 ? firstPageColumns : columnsPerPage) - (item ? 2 : 0));
    const own = left.splice(0, columns * lanes);
    const hasNewLabel = left.length === 0 && own.some(({ isComingSoon }) => isComingSoon);
    if (page > 0) placed.push({ item: separator(hasNewLabel), small: [], isPageBreak: true });
    for (let column = 0; column < columns; column++)
      placed.push({ small: Array.from({ length: lanes }, (_, row) => own[row * columns + column]) });
    if (item) placed.push({ item, small: [] });
  }
  return placed;
}

/** The first line of each page. A page holds as many lines as are seen whole, and at least one. */
export function pageStarts<L extends { readonly isPageBreak?: boolean }>(
  all: readonly L[],
  lengthOf: (line: L) => number,
  view: number,
): number[] {
  const starts = [0];
  let used = 0;
  all.forEach((line, at) => {
    const length = lengthOf(line);
    const isFull = used > 0 && (line.isPageBreak || used + length > view);
    if (isFull) starts.push(at);
    used = (isFull ? 0 : used) + length;
  });
  return starts;
}
