import { animationsOf, lengthOf } from '../actions/animations.ts';
import { type State, StateMachine } from '../actions/states.ts';
import type { Assets } from '../content/assets.ts';
import type { Game } from '../game/game.ts';
import type { ButtonNode } from '../input/button.ts';
import { Placement } from '../layout/layout.ts';
import { byHand, type Layout, type SceneNode } from '../nodes/node.ts';
import type { SpriteNode } from '../nodes/sprite.ts';
import type { Picture } from '../render/texture.ts';
import { BadScene, readScene, type SceneData, valueIn } from './file.ts';
import { type Maker, makerOf } from './makers.ts';
import { entry } from './records.ts';
import { byName, type Kind, kinds, type Look, masks, sources } from './vocabulary.ts';

/** A scene file, read once. Scenes are made from it as often as they are shown. */
export class SceneFile {
  readonly #nodes: readonly NodeRecord[];
  readonly #states: ReadonlyMap<number, ReadonlyMap<string, State>>;
  readonly #taps: readonly { readonly tapped: number; readonly node: number; readonly state: string }[];
  readonly #links: SceneData['link'];
  /** The states in which the scene opens. */
  readonly #first: readonly { readonly node: number; readonly state: string }[];
  #made: { readonly makers: readonly Maker[]; readonly faces: readonly ButtonFace[] } | undefined;

  constructor(
    bytes: Uint8Array,
    readonly path: string,
  ) {
    const data = readScene(bytes, path);
    try {
      this.#nodes = nodesOf(data);
      this.#states = statesOf(data);
      this.#taps = data.signal.map(({ source, targetStates }) => {
        entry(data.node, source, 'node');
        const { id, node } = entry(data.state, targetStates[0]!, 'state');
        return { tapped: source, node, state: id };
      });
      this.#links = linksOf(data, this.#nodes);
      this.#first = data.state.filter(({ first }) => first).map(({ node, id }) => ({ node, state: id }));
    } catch (error) {
      throw new BadScene(`Scene ${path}: ${error instanceof Error ? error.message : error}`, { cause: error });
    }
  }

  /** Names of all pictures, videos and sounds that its nodes need. */
  get assets(): string[] {
    return this.#nodes.flatMap(({ look }) =>
      [look.picture, look.shape, look.track, look.media, look.pictures].flatMap((names) => (names ? names.split('\n') : [])),
    );
  }

  create(game: Game, assets: Assets = game.content): SceneNode {
    const { makers, faces } = (this.#made ??= {
      makers: this.#nodes.map(({ kind, look }) => makerOf(kind, look, game.content, assets)),
      faces: facesOf(this.#nodes, assets),
    });
    const nodes: SceneNode[] = [];
    for (const [i, { children }] of this.#nodes.entries()) {
      const { make, values } = makers[i]!;
      const node = make(game);
      node.layout = byHand;
      node.assets = assets;
      for (const child of children) node.add(nodes[child]!);
      Object.assign(node, values);
      nodes.push(node);
    }
    // Only now, or every node would ask to be placed while its parents have no size yet.
    for (const [i, { layout }] of this.#nodes.entries()) nodes[i]!.layout = layout;

    for (const { button, sprite, up, down, disabled } of faces)
      (nodes[button] as ButtonNode).faces.push({ sprite: nodes[sprite] as SpriteNode, up, down, disabled });
    for (const { node, name, other } of this.#links) Object.assign(nodes[node]!, { [name]: nodes[other] });
    const scene = { nodes };
    for (const [i, states] of this.#states) nodes[i]!.states = new StateMachine(nodes[i]!, states, scene);
    for (const { tapped, node, state } of this.#taps) nodes[tapped]!.tapped.add(() => (nodes[node]!.state = state));
    for (const { node, state } of this.#first) nodes[node]!.state = state;
    return nodes.at(-1)!;
  }
}

interface NodeRecord {
  readonly kind: Kind;
  readonly look: Look;
  readonly children: readonly number[];
  readonly layout: Layout;
}

function nodesOf(data: SceneData): NodeRecord[] {
  const free = new Set<number>();
  const nodes = data.node.map(({ type, properties, values, children, places }, index) => {
    const nodeType = entry(data.nodeType, type, 'node type');
    const look = properties.map((property, i) => {
      const { name, type } = entry(data.property, entry(nodeType.properties, property, 'property'), 'property');
      return [name, valueIn(data, type, entry(values, i, 'value'))];
    });
    for (const child of children)
      if (!free.delete(child)) throw new Error(`Node ${index} holds ${child}, which comes later or lies elsewhere.`);
    free.add(index);
    const place = (at: number) => entry(data.place, at, 'place');
    return {
      kind: entry(kinds, nodeType.type, 'kind'),
      look: Object.fromEntries(look),
      children,
      layout: new Placement({ wide: place(places.wide), narrow: place(places.narrow), upright: place(places.upright) }),
    };
  });
  if (free.size !== 1) throw new Error(`It has ${free.size} roots.`);
  return nodes;
}

function linksOf({ link: links }: SceneData, nodes: readonly NodeRecord[]): SceneData['link'] {
  for (const { node, name, other } of links) {
    const [{ kind }, linked] = [entry(nodes, node, 'node'), entry(nodes, other, 'node')];
    const fitting = name === 'mask' ? masks : name === 'source' ? sources[kind] : undefined;
    if (!fitting?.includes(linked.kind)) throw new Error(`Node ${node}, a ${kind}, can't have a ${linked.kind} as its ${name}.`);
  }
  return links;
}

interface ButtonFace {
  readonly button: number;
  readonly sprite: number;
  readonly up: Picture | undefined;
  readonly down: Picture | undefined;
  readonly disabled: Picture | undefined;
}

/** The pictures in buttons that look different when pressed or switched off. */
function facesOf(nodes: readonly NodeRecord[], content: Assets): ButtonFace[] {
  const within = (button: number, parent: number): ButtonFace[] =>
    nodes[parent]!.children.flatMap((sprite) => {
      const { kind, look } = nodes[sprite]!;
      if (kind !== 'sprite') return isButton(sprite) ? [] : within(button, sprite);
      const [up, down, disabled] = ['', '-pressed', '-disabled'].map((end) => content.picture(look.picture + end));
      return down || disabled ? [{ button, sprite, up, down, disabled }] : [];
    });
  const isButton = (node: number) => ['button', 'toggle'].includes(nodes[node]!.kind);
  return [...nodes.keys()].filter(isButton).flatMap((button) => within(button, button));
}

/** The states of each node, by the events that enter them. */
function statesOf(data: SceneData): ReadonlyMap<number, ReadonlyMap<string, State>> {
  const animations = animationsOf(data);
  const enter = new Map(data.onEnter.map(({ state, action }) => [state, entry(animations, action, 'action')]));
  const lengths = new Map(data.onEnter.map(({ state, action }) => [state, lengthOf(data.actions, action)]));
  const all = new Map<number, Map<string, State>>();
  for (const { target, rule } of data.transition) {
    const { ruleType, parameterTypes, parameters } = entry(data.rule, rule, 'rule');
    if (ruleType !== byName) continue;
    const { node, group } = entry(data.state, target, 'state');
    entry(data.node, node, 'node');
    const states = all.get(node) ?? new Map<string, State>();
    const id = String(valueIn(data, parameterTypes[0]!, parameters[0]!));
    all.set(node, states.set(id, { id, group, animation: enter.get(target), duration: lengths.get(target) ?? 0 }));
  }
  return all;
}
