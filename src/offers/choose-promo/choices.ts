/** One way to vote: the player ticks what they want, up to the poll's limit. */
interface Ticks {
  readonly ticked: readonly string[];
  readonly okBtnEnabled: boolean;
  /** Only who has no wish of their own leaves it to the mascot. */
  readonly mascotBtnEnabled: boolean;
}
export const noTicks: Ticks = { ticked: [], okBtnEnabled: false, mascotBtnEnabled: true };

/** With a limit of 1 the tick moves, with a higher one a tick too many is refused. */
export function tick({ ticked }: Ticks, id: string, isWanted: boolean, limit: number): Ticks {
  const others = ticked.filter((other) => other !== id);
  const isFull = others.length >= limit;
  const now = !isWanted || (isFull && limit > 1) ? others : [...(isFull ? [] : others), id];
  return { ticked: now, okBtnEnabled: now.length === limit, mascotBtnEnabled: now.length === 0 };
}

/** Where the right arrow scrolls to: the next column's right edge meets that of the window. */
export function nextStop(scroll: number, window: number, columnWidth: number, count: number): number {
  const column = Math.min(Math.trunc((scroll + window) / columnWidth) + 1, count);
  return Math.max(0, column * columnWidth - window);
}
/** And the left one: the column before comes to the left edge. */
export const stopBefore = (scroll: number, columnWidth: number): number => Math.max(0, Math.ceil(scroll / columnWidth) - 1) * columnWidth;
