import type { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Gesture, perform } from './gestures.ts';
import { describe, describeGame, GameItem, type NodeDescription, NodeItem, PropertyItem } from './items.ts';
import { type Item, search } from './query.ts';
import { isTouchable, obstacleTo, pathOf } from './reach.ts';

declare global {
  /** Where tests and tools find the running game. */
  var tessaron: { game: Game; api: Automation } | undefined;
}

/** Lets tests and tools see and touch the game as a player does. Queries are those of `query.ts`. */
export class Automation {
  /** What features answer to `call`, by path. */
  readonly handlers = new Map<string, (data: string) => string>();

  constructor(
    private readonly game: Game,
    private readonly canvas: HTMLCanvasElement,
  ) {}

  /** The empty text where nobody answers that path. */
  call(path: string, data = ''): string {
    return this.handlers.get(path)?.(data) ?? '';
  }

  /** What a query finds, with all that lies in it. */
  all(query: string): NodeDescription[] {
    return this.#find(query).map(describeAll);
  }

  /** The nodes that a query finds. */
  nodes(query: string): SceneNode[] {
    return this.#find(query).flatMap((item) => (item instanceof NodeItem ? item.node : []));
  }

  /** Why a finger reaches none of what a query finds. */
  obstacles(query: string): string {
    const all = this.nodes(query);
    if (all.length === 0) return `There is no ${query}.`;
    return all.map((node) => `${pathOf(node)}: ${isTouchable(node) ? 'nothing is in the way' : obstacleTo(node)}.`).join('\n');
  }

  /** Touches the one node that the query finds. */
  interact(query: string, gesture: Gesture): boolean {
    const found = this.#find(query);
    const [item] = found;
    if (!item || found.length > 1) throw new Error(`${query} finds ${found.length} items. To touch one, it must find that alone.`);
    if (item instanceof GameItem) throw new Error("Looks like you're trying to interact with a Game instance. I cannot do it.");
    if (item instanceof PropertyItem) throw new Error("Looks like you're trying to interact with a property. I cannot do it.");
    const { node } = item as NodeItem;
    if (!isTouchable(node)) throw new Error(`${query} takes no touches: ${obstacleTo(node)}.`);
    return perform(node, gesture);
  }

  /** What the player sees right now, as the bytes of a PNG picture. */
  async toPNG(): Promise<Uint8Array> {
    if (!globalThis.tessaron?.game) throw new Error('Link to current game not found!');
    if (!('toBlob' in this.canvas)) throw new Error('can`t encode screenshot format');
    const picture = await new Promise<Blob | null>((done) => {
      // The canvas has its picture only until the frame is over.
      this.game.beforeDraw(() => queueMicrotask(() => this.canvas.toBlob(done)));
    });
    if (!picture) throw new Error('can`t encode screenshot');
    return new Uint8Array(await picture.arrayBuffer());
  }

  #find(query: string): readonly Item[] {
    const found = search(query, new GameItem(this.game));
    if (!Array.isArray(found)) throw new Error(`${query} finds no nodes, but ${String(found)}.`);
    return found;
  }
}

function describeAll(item: Item): NodeDescription {
  const children = item.children.map(describeAll);
  if (item instanceof NodeItem) return describe(item.node, children);
  if (item instanceof GameItem) return describeGame(children);
  return { id: item.name, type: 'PROPERTY', text: item.text, visible: true, touchable: false, states: [] };
}

/** Keeps what a test has put there before. */
export function expose(game: Game, canvas: HTMLCanvasElement): void {
  globalThis.tessaron = { ...globalThis.tessaron, game, api: new Automation(game, canvas) };
}

export function clear(): void {
  globalThis.tessaron = undefined;
}
