import type { ListNode } from '../engine/input/list.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import { build, holder, sceneView } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import type { GameModel } from './catalogue.ts';
import type { Line } from './table.ts';
import { Tile } from './tile.ts';

const LineView = sceneView('Lobby/sceneLine.object', { line: holder('line') });
const Block = sceneView('Lobby/sceneBlock.object', { block: holder('block') });

/** A line with its tiles, the large one first. */
interface Shelf {
  readonly kind: string;
  readonly node: SceneNode;
  readonly tiles: readonly Tile[];
}
type MachineLine = Line<GameModel, never>;

/**
 * Shows lines of machines, and only those that are seen. A shelf that glides out of sight is used for the next line that
 * comes: to make one anew takes longer than a frame.
 */
export class Shelves {
  #lines: readonly MachineLine[] = [];
  #lanes = 0;
  readonly #shown = new Map<number, Shelf>();
  readonly #spare: Shelf[] = [];
  readonly #store: SceneNode;
  /** Lines for which a shelf is on its way. */
  readonly #making = new Set<number>();

  constructor(
    private readonly host: Host,
    private readonly list: ListNode,
    private readonly open: (game: GameModel, tile: SceneNode) => unknown,
    private readonly made: (tile: Tile) => void,
  ) {
    this.#store = new SceneNode(list.game);
    host.on(list.ranged, () => this.#fill());
  }

  get tiles(): Tile[] {
    return [...this.#shown.values()].flatMap(({ tiles }) => tiles);
  }

  /** `lanes`: how many small tiles stand side by side. */
  show(lines: readonly MachineLine[], lanes: number): void {
    this.#lines = lines;
    this.#lanes = lanes;
    for (const at of this.#shown.keys()) this.#putAway(at);
    this.list.count = lines.length;
    this.#fill();
  }

  #fill(): void {
    const { first, last } = this.list.range;
    for (const at of this.#shown.keys()) if (at < first || at > last) this.#putAway(at);
    for (let at = first; at <= last; at++) if (!this.#shown.has(at)) this.#place(at);
  }

  #putAway(at: number): void {
    const shelf = this.#shown.get(at)!;
    this.#store.add(shelf.node);
    this.#shown.delete(at);
    this.#spare.push(shelf);
  }

  #place(at: number): void {
    const { large, small } = this.#lines[at]!;
    const kind = large ? `large and ${small.length}` : `${this.#lanes}`;
    const shelf = this.#spare.find((spare) => spare.kind === kind);
    if (!shelf) {
      if (!this.#making.has(at)) this.host.start((me) => this.#make(at, kind, large ? small.length : this.#lanes, large !== undefined));
      return;
    }
    this.#spare.splice(this.#spare.indexOf(shelf), 1);
    this.#shown.set(at, shelf);
    const games = large ? [large, ...small] : small;
    shelf.tiles.forEach((tile, i) => tile.show(games[i]));
    this.list.put(at, shelf.node);
  }

  async #make(at: number, kind: string, count: number, hasLarge: boolean): Promise<void> {
    const { host, open } = this;
    this.#making.add(at);
    try {
      const { line } = await build(host, LineView, this.#store);
      const first = hasLarge ? [await Tile.make(host, line, true, open)] : [];
      const place = hasLarge && count > 0 ? (await build(host, Block, line)).block : line;
      const others = await Promise.all(Array.from({ length: count }, () => Tile.make(host, place, false, open)));
      const tiles = [...first, ...others];
      tiles.forEach(this.made);
      this.#spare.push({ kind, node: line, tiles });
    } finally {
      this.#making.delete(at);
    }
    this.#fill();
  }
}
