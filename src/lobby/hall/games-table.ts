import type { ListNode } from '../../engine/input/list.ts';
import { clamp } from '../../runtime/numbers.ts';
import { Signal } from '../../runtime/signal.ts';
import { GameModel } from '../catalogue/game-model.ts';
import type { ArenaRoom } from '../catalogue/rooms.ts';
import type { TileContent } from '../tiles/tile.ts';
import type { ScrollTarget, VerticalItemAlignment } from './api.ts';
import type { Grid } from './arrangement.ts';
import type { HallLine, LinePool } from './line-pool.ts';
import { keepPlaces, pageStarts } from './table.ts';

/** Units between two lines, and those of a line of tiles. */
const [gap, column] = [16, 168];
/** Before a line that was scrolled to. Less than `gap`, or a strip of the line before it would look out at the edge. */
const roomBefore = 14;
/** Less of a line than this looks like a mistake. */
const leastSeen = 56;
const shareOf: Readonly<Record<VerticalItemAlignment, number>> = { Left: 0, Centre: 0.5, Right: 1 };

/** A machine by its number, or what stands between machines by its id. */
const holds = ({ item, large, small }: HallLine, id: number | string) =>
  item?.id === id || [large, ...small].some((content) => content instanceof GameModel && content.gameId === id);

const idOf = (content: TileContent) => (content instanceof GameModel ? content.gameId : content);
const isSameLine = (one: HallLine, other: HallLine) =>
  one.room === other.room &&
  one.item?.id === other.item?.id &&
  idOf(one.large) === idOf(other.large) &&
  String(one.small.map(idOf)) === String(other.small.map(idOf));

/** What the table keeps in its place, by a machine's number or an item's id. */
export interface Anchor {
  readonly id: number | string;
  readonly room: ArenaRoom;
  /** Of its line from the table's edge. */
  readonly distance: number;
}

/** Knows where machines, items and pages are in the list, and goes there. */
export class Table {
  /** It has other lines. */
  readonly changed = new Signal();
  #lines: readonly HallLine[] = [];
  /** Where the table must stand once the list has arranged its new lines. */
  #kept: Anchor | undefined;

  /** `isPaged`: it moves by whole pages, not to the very thing that is asked for. */
  constructor(
    readonly list: ListNode,
    private readonly pool: LinePool,
    private readonly isPaged: boolean,
  ) {
    list.leastSeen = leastSeen;
  }

  get isUpright(): boolean {
    const { width, height } = this.list.game.screen;
    return width < height;
  }
  /** Units that are seen at once. */
  get view(): number {
    return this.isUpright ? this.list.height : this.list.width;
  }
  get grid(): Grid {
    return { lanes: this.isUpright ? 4 : 2, columnsPerPage: Math.max(2, Math.floor(this.view / (this.isUpright ? 240 : column + gap))) };
  }

  /** While somebody is looking, all that they see stays where it is. */
  show(wanted: readonly HallLine[], isLooking = false): void {
    const { list } = this;
    const lines = isLooking ? keepPlaces(this.#seen, wanted, isSameLine) : wanted;
    const { lanes } = this.grid;
    const anchor = this.#kept ?? (isLooking ? undefined : this.#itemInSight) ?? this.anchor;
    this.#lines = lines;
    this.pool.show(lines, lanes);
    this.changed.emit();
    if (!anchor || this.#kept) return;
    // Banners and frames come and go while the player looks at the machines behind them.
    this.#kept = anchor;
    list.game.beforeDraw(() => {
      this.#kept = undefined;
      if (!list.isDisposed) this.goBackTo(anchor);
    });
  }

  /** All up to the last line in sight, but for items that have never been there yet. */
  get #seen(): HallLine[] {
    return this.#lines.slice(0, this.list.range.last + 1).filter(({ item }) => !item || this.pool.hasShown(item));
  }

  /** The first machine in sight. Nothing at the table's beginning, which stays the beginning. */
  get anchor(): Anchor | undefined {
    const { list } = this;
    if (list.scroll <= 0) return undefined;
    for (let at = list.spot.row; at < this.#lines.length; at++) {
      const { large, small, room } = this.#lines[at]!;
      const game = large ?? small[0];
      if (game instanceof GameModel) return { id: game.gameId, room, distance: (list.spanOf(at)?.[0] ?? 0) - list.scroll };
    }
    return undefined;
  }
  /** What the player looks at between the machines. On a screen of another shape it comes to stand between others. */
  get #itemInSight(): Anchor | undefined {
    const { list } = this;
    if (list.scroll <= 0) return undefined;
    const first = this.#lines.find((_, at) => {
      const [start, end] = list.spanOf(at) ?? [0, 0];
      return (start + end) / 2 > list.scroll;
    });
    return first?.item && { id: first.item.id, room: first.room, distance: list.padding };
  }
  goBackTo({ id, room, distance }: Anchor): void {
    const { list } = this;
    const span = list.spanOf(this.#lines.findIndex((line) => line.room === room && holds(line, id)));
    const position = span && clamp(span[0] - distance, 0, list.end);
    if (position !== undefined && Math.abs(position - list.scroll) > 1) list.scroll = position;
  }

  /** The first line of each. */
  get pages(): number[] {
    return pageStarts(this.#lines, (line) => this.pool.lengthOf(line) + gap, this.view);
  }
  get page(): number {
    const { pages, list } = this;
    if (list.end > 0 && list.scroll >= list.end - 1) return pages.length - 1;
    return Math.max(
      0,
      pages.findLastIndex((line) => this.#positionOf(line, 'Left') <= list.scroll + column / 2),
    );
  }

  /** False while the target isn't in the table. */
  scrollTo(target: ScrollTarget): boolean {
    const { pages, list } = this;
    const line = 'page' in target ? pages[clamp(target.page, 0, pages.length - 1)]! : this.#lineOf(target);
    if (line < 0) return false;
    const alignment = 'machineId' in target ? 'Centre' : ('alignment' in target && target.alignment) || 'Left';
    const position = this.isPaged
      ? this.#positionOf(
          pages.findLast((first) => first <= line)!,
          'Left',
        )
      : this.#positionOf(line, alignment);
    if (target.isImmediate) list.scroll = position;
    else list.scrollTo(position);
    return true;
  }

  #lineOf(target: Exclude<ScrollTarget, { page: number }>): number {
    if ('itemId' in target) return this.#lines.findIndex(({ item }) => item?.id === target.itemId);
    if ('room' in target) return this.#lines.findIndex(({ room }) => room === target.room);
    const isThere = (line: HallLine) => holds(line, target.machineId);
    const inRoom = this.#lines.findIndex((line) => line.room === target.within && isThere(line));
    return inRoom < 0 ? this.#lines.findIndex(isThere) : inRoom;
  }

  #positionOf(line: number, alignment: VerticalItemAlignment): number {
    const { list } = this;
    const [start, end] = list.spanOf(line) ?? [0, 0];
    if (alignment === 'Left') return line > 0 ? Math.min(start - roomBefore, list.end) : 0;
    const free = this.view - 2 * list.padding - (end - start);
    const position = clamp(start - list.padding - shareOf[alignment] * Math.max(0, free), 0, list.end);
    // At the edge, less than half of a tile looks like a mistake, too: half of that lies behind the banner.
    const first = this.#lines.findIndex((_, at) => (list.spanOf(at)?.[1] ?? 0) > position);
    const isStrip = first < line && list.spanOf(first)![1] - position < column / 2;
    return isStrip ? this.#positionOf(first + 1, 'Left') : position;
  }
}
