import { SOON } from '../../engine/content/downloads.ts';
import type { ListNode } from '../../engine/input/list.ts';
import { byHand, SceneNode } from '../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { GameModel } from '../catalogue/game-model.ts';
import type { ArenaRoom } from '../catalogue/rooms.ts';
import { tilePictures } from '../tiles/tile-pictures.ts';
import { EMPTY, Tile, type TileContent } from '../tiles/tile.ts';
import type { HallItem } from './items.ts';
import type { Line } from './table.ts';

const LineView = sceneView('Lobby/sceneLine.object', { line: holder('line') });
const Block = sceneView('Lobby/sceneBlock.object', { block: holder('block') });

export type HallLine = Line<TileContent, HallItem> & { readonly room: ArenaRoom };

/** Units along the way in which the hall scrolls, as the scenes have them. An item counts as a poster until it has been seen. */
const lengths = { lying: { small: 168, large: 352, item: 268 }, upright: { small: 227, large: 466, item: 264 } };

interface PoolListener {
  /** A tile has been made; `roomOf` tells where it stands when it is tapped. */
  tileMade(tile: Tile, host: Host, roomOf: () => ArenaRoom): void;
  /** Something is seen for the first time. */
  arrived(node: SceneNode): void;
}

/** A line of the hall on the screen: tiles, the large one first, or something else. */
interface PooledLine {
  /** What it can show: so many tiles, or this one item. */
  readonly kind: HallItem | string;
  readonly host: Host;
  readonly node: SceneNode;
  readonly tiles: readonly Tile[];
  room: ArenaRoom;
}

/**
 * Shows the lines of the hall, and only those that are seen. One that glides out of sight is used for the next line
 * that comes: to make one anew takes longer than a frame.
 */
export class LinePool {
  #lines: readonly HallLine[] = [];
  #lanes = 0;
  /** Each line in sight is there, and its tiles have asked for their pictures. */
  readonly filled = new Signal();
  readonly #shown = new Map<number, PooledLine>();
  #spare: readonly PooledLine[] = [];
  /** Lines that are being made, and those that have been seen and wait for their next turn. */
  readonly #store: SceneNode;
  readonly #seen: SceneNode;
  /** Lines whose view is on its way. */
  readonly #making = new Set<number>();
  #ahead: Host | undefined;
  /** By their ids: a banner with other posters is a new item, and as long as the one before. */
  readonly #measured = new Map<string, number>();
  /** Items that could not be built; they aren't tried again. */
  readonly #broken = new WeakSet<HallItem>();

  constructor(
    private readonly host: Host,
    private readonly list: ListNode,
    private readonly listener: PoolListener,
  ) {
    this.#store = host.own(new SceneNode(list.game));
    this.#seen = host.own(Object.assign(new SceneNode(list.game), { layout: byHand })); // nobody lays them out meanwhile
    host.on(list.ranged, () => this.#fill());
    list.lengthOf = (at) => this.#lines[at] && this.lengthOf(this.#lines[at]);
  }

  /** The lines that have a view now. */
  get shown(): Iterable<readonly [at: number, { readonly node: SceneNode }]> {
    return this.#shown;
  }

  lengthOf({ item, large }: HallLine): number {
    const usual = this.#lanes > 2 ? lengths.upright : lengths.lying;
    if (item) return this.#broken.has(item) ? 0 : (this.#measured.get(this.#keyOf(item)) ?? usual.item);
    return large ? usual.large : usual.small;
  }

  hasShown(item: HallItem): boolean {
    return this.#measured.has(this.#keyOf(item)) || Array.from(this.#shown.values()).some(({ kind }) => kind === item);
  }
  #keyOf = ({ id }: HallItem) => `${this.#lanes > 2 ? 'upright' : 'lying'} ${id}`;

  /** `lanes`: how many small tiles stand side by side. */
  show(lines: readonly HallLine[], lanes: number): void {
    this.#lines = lines;
    this.#lanes = lanes;
    for (const at of this.#shown.keys()) this.#putAway(at);
    const isOver = ({ kind }: PooledLine) => typeof kind !== 'string' && lines.every(({ item }) => item !== kind);
    for (const pooled of this.#spare.filter(isOver)) pooled.host.end();
    this.#spare = this.#spare.filter((pooled) => !isOver(pooled));
    this.list.count = lines.length;
    this.#fill();
  }

  #fill(): void {
    const { first, last } = this.list.range;
    for (const at of this.#shown.keys()) if (at < first || at > last) this.#putAway(at);
    for (let at = first; at <= Math.min(last, this.#lines.length - 1); at++) if (!this.#shown.has(at)) this.#place(at, this.#lines[at]!);
    if (first > last) return; // until the list has been arranged, nobody knows what comes next
    this.#loadAhead(first, last);
    if (this.isFilled) this.filled.emit();
  }
  get isFilled(): boolean {
    return this.#making.size === 0 && this.#shown.size > 0;
  }

  /** The pictures of the lines that may come next are there before they are seen. */
  #loadAhead(first: number, last: number): void {
    const before = this.#ahead;
    this.#ahead = this.host.child();
    const near = [this.#lines[last + 1], this.#lines[last + 2], this.#lines[first - 1]];
    for (const game of near.flatMap((line) => (line ? [line.large, ...line.small] : [])))
      if (game instanceof GameModel) this.host.get(tilePictures).hold(this.#ahead, game.gameId, () => {}, SOON);
    before?.end();
  }

  #putAway(at: number): void {
    const pooled = this.#shown.get(at)!;
    const length = this.#lanes > 2 ? pooled.node.height : pooled.node.width;
    if (typeof pooled.kind !== 'string' && length > 0) this.#measured.set(this.#keyOf(pooled.kind), length);
    this.#seen.add(pooled.node);
    for (const tile of pooled.tiles) tile.releasePictures();
    this.#shown.delete(at);
    this.#spare = [...this.#spare, pooled];
  }

  #place(at: number, line: HallLine): void {
    const { item, large, small } = line;
    const kind = item ?? `${this.#lanes}${large ? ' with a large one' : ''}`;
    const pooled = this.#spare.find((spare) => spare.kind === kind);
    if (!pooled) {
      if (!this.#making.has(at) && !(item && this.#broken.has(item))) this.host.start(() => this.#make(at, kind, line));
      return;
    }
    this.#spare = this.#spare.filter((other) => other !== pooled);
    this.#shown.set(at, pooled);
    pooled.room = line.room;
    const games = large ? [large, ...small] : small;
    pooled.tiles.forEach((tile, i) => tile.show(games[i] ?? (line.room === 'FAVORITES' || line.room === 'CLASSIC' ? EMPTY : undefined)));
    this.list.put(at, pooled.node);
  }

  async #make(at: number, kind: HallItem | string, { item, large, room }: HallLine): Promise<void> {
    this.#making.add(at);
    const host = this.host.child();
    try {
      const { line } = await build(host, LineView, this.#store);
      const tiles = item ? [] : await this.#tiles(host, line, large !== undefined);
      if (item) await item.show(host, line);
      for (const node of item ? [line] : tiles.map((tile) => tile.node)) this.listener.arrived(node);
      const pooled: PooledLine = { kind, host, node: line, tiles, room };
      for (const tile of tiles) this.listener.tileMade(tile, host, () => pooled.room);
      this.#spare = [...this.#spare, pooled];
    } catch (error) {
      if (item) this.#broken.add(item);
      host.end();
      throw error;
    } finally {
      this.#making.delete(at);
    }
    this.#fill();
  }

  async #tiles(host: Host, line: SceneNode, hasLarge: boolean): Promise<Tile[]> {
    const count = hasLarge ? 2 * (this.#lanes - 2) : this.#lanes;
    const first = hasLarge ? [await Tile.make(host, line, 'large')] : [];
    const place = hasLarge && count > 0 ? (await build(host, Block, line)).block : line;
    const others = Array.from({ length: count }, () => Tile.make(host, place));
    return [...first, ...(await Promise.all(others))];
  }
}
