import type { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { isSeen } from '../../framework/views/nodes.ts';
import type { Item } from './query.ts';
import { isTouchable } from './reach.ts';

/** What queries can ask of a node, as `@text` and so on. What is false or empty is not there. */
const values = ['id', 'text', 'state', 'value', 'checked', 'visible', 'touchable'] as const;

/** Each is looked up by itself: whether a finger reaches a node takes longer than all the rest. */
function valueOf(node: SceneNode, name: (typeof values)[number]): unknown {
  switch (name) {
    case 'text':
      return textOf(node);
    case 'visible':
      return isSeen(node);
    case 'touchable':
      return isTouchable(node);
    default:
      return values.includes(name) ? Reflect.get(node, name) : undefined;
  }
}

/** The game as queries see it: its name is that of nothing, all that is on the screen lies in it. */
export class GameItem implements Item {
  readonly name = '';
  readonly text = '';
  readonly parent = undefined;
  readonly properties = [];
  readonly children: readonly NodeItem[];

  constructor({ screen }: Game) {
    this.children = screen.children.map((node) => new NodeItem(node, this));
  }
}

/** A node goes by its id. */
export class NodeItem implements Item {
  #children: readonly NodeItem[] | undefined;

  constructor(
    readonly node: SceneNode,
    readonly parent: Item,
  ) {}

  get name(): string {
    return this.node.id;
  }
  get text(): string {
    return textOf(this.node) ?? '';
  }
  get children(): readonly NodeItem[] {
    return (this.#children ??= this.node.children.map((node) => new NodeItem(node, this)));
  }
  get properties(): readonly PropertyItem[] {
    return values.flatMap((name) => this.property(name));
  }
  property(name: string): readonly PropertyItem[] {
    const value = valueOf(this.node, name as (typeof values)[number]);
    return value === undefined || value === null || value === false || value === '' ? [] : [new PropertyItem(name, String(value), this)];
  }
}

export class PropertyItem implements Item {
  readonly children = [];
  readonly properties = [];

  constructor(
    readonly name: string,
    readonly text: string,
    readonly parent: Item,
  ) {}
}

export interface NodeDescription {
  readonly id: string | null;
  /** GAME, or the kind of the node: TEXT, BUTTON, LIST … */
  readonly type: string;
  readonly text: string | null;
  readonly visible: boolean;
  /** A finger in its middle would reach it, or something in it. */
  readonly touchable: boolean;
  readonly states: readonly string[];
  readonly children?: readonly NodeDescription[];
}

export const describeGame = (children: readonly NodeDescription[]): NodeDescription => ({
  id: null,
  type: 'GAME',
  text: null,
  visible: true,
  touchable: true,
  states: [],
  children,
});

export const describe = (node: SceneNode, children?: readonly NodeDescription[]): NodeDescription => ({
  id: node.id || null,
  type: node.constructor.name.replace(/Node$/, '').toUpperCase(),
  text: textOf(node),
  visible: isSeen(node),
  touchable: isTouchable(node),
  states: node.states?.active ?? [],
  ...(children && { children }),
});

function textOf(node: SceneNode): string | null {
  const text: unknown = Reflect.get(node, 'text');
  return typeof text === 'string' ? text : null;
}
