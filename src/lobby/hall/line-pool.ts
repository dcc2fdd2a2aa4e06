import type { ListNode } from '../../engine/input/list.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../framework/view.ts';
import type { Host } from '../../runtime/host.ts';
import type { GameModel } from '../catalogue/catalogue.ts';
import type { HallItem } from './items.ts';
import type { Line } from './table.ts';
import { SOON } from '../../engine/content/downloads.ts';
import { tilePictures } from '../tiles/tile-pictures.ts';
import { Tile } from '../tiles/tile.ts';

const LineView = sceneView('Lobby/sceneLine.object', { line: holder('line') });
const Block = sceneView('Lobby/sceneBlock.object', { block: holder('block') });

type HallLine = Line<GameModel, HallItem>;

/** A line of the hall on the screen: tiles, the large one first, or something else. */
interface PooledLine {
  /** What it can show: so many tiles, or this one item. */
  readonly kind: HallItem | string;
  readonly host: Host;
  readonly node: SceneNode;
  readonly tiles: readonly Tile[];
}

/**
 * Shows the lines of the hall, and only those that are seen. A pooled that glides out of sight is used for the next line
 * that comes: to make one anew takes longer than a frame.
 */
export class LinePool {
  #lines: readonly HallLine[] = [];
  #lanes = 0;
  readonly #shown = new Map<number, PooledLine>();
  #spare: readonly PooledLine[] = [];
  readonly #store: SceneNode;
  /** Lines for which a pooled is on its way. */
  readonly #making = new Set<number>();
  #ahead: Host | undefined;

  constructor(
    private readonly host: Host,
    private readonly list: ListNode,
    private readonly open: (game: GameModel, tile: SceneNode) => void,
    private readonly made: (tile: SceneNode) => void,
  ) {
    this.#store = new SceneNode(list.game);
    host.own(this.#store);
    host.on(list.ranged, () => this.#fill());
  }

  get tiles(): Tile[] {
    return [...this.#shown.values()].flatMap(({ tiles }) => tiles);
  }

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
    this.#loadAhead(first, last);
  }

  /** The pictures of the lines that may come next are there before they are seen. */
  #loadAhead(first: number, last: number): void {
    const before = this.#ahead;
    this.#ahead = this.host.child();
    const near = [this.#lines[last + 1], this.#lines[last + 2], this.#lines[first - 1]];
    for (const game of near.flatMap((line) => (line ? [line.large, ...line.small] : [])))
      if (game) this.host.get(tilePictures).hold(this.#ahead, game.gameId, () => {}, SOON);
    before?.end();
  }

  #putAway(at: number): void {
    const pooled = this.#shown.get(at)!;
    this.#store.add(pooled.node);
    for (const tile of pooled.tiles) tile.releasePictures();
    this.#shown.delete(at);
    this.#spare = [...this.#spare, pooled];
  }

  #place(at: number, line: HallLine): void {
    const { item, large, small } = line;
    const kind = item ?? `${this.#lanes}${large ? ' with a large one' : ''}`;
    const pooled = this.#spare.find((spare) => spare.kind === kind);
    if (!pooled) {
      if (!this.#making.has(at)) this.host.start(() => this.#make(at, kind, line));
      return;
    }
    this.#spare = this.#spare.filter((other) => other !== pooled);
    this.#shown.set(at, pooled);
    const games = large ? [large, ...small] : small;
    pooled.tiles.forEach((tile, i) => tile.show(games[i]));
    this.list.put(at, pooled.node);
  }

  async #make(at: number, kind: HallItem | string, { item, large }: HallLine): Promise<void> {
    this.#making.add(at);
    const host = this.host.child();
    try {
      const { line } = await build(host, LineView, this.#store);
      const tiles = item ? [] : await this.#tiles(host, line, large !== undefined);
      if (item) await item.show(host, line);
      for (const node of item ? [line] : tiles.map((tile) => tile.node)) this.made(node);
      this.#spare = [...this.#spare, { kind, host, node: line, tiles }];
    } catch (error) {
      host.end();
      throw error;
    } finally {
      this.#making.delete(at);
    }
    this.#fill();
  }

  async #tiles(host: Host, line: SceneNode, hasLarge: boolean): Promise<Tile[]> {
    const count = hasLarge ? 2 * (this.#lanes - 2) : this.#lanes;
    const first = hasLarge ? [await Tile.make(host, line, true, this.open)] : [];
    const place = hasLarge && count > 0 ? (await build(host, Block, line)).block : line;
    const others = Array.from({ length: count }, () => Tile.make(host, place, false, this.open));
    return [...first, ...(await Promise.all(others))];
  }
}
