/*
 * Turns the bytes of a scene file into a plan, and the plan into trees of nodes. Planning resolves
 * indices, converts values and checks the tree once; `create` then only carries the plan out, as
 * often as it is called. Planning needs the classes of all nodes, so it waits while an add-on is
 * missing and happens at the first use after `loadAddOns`. Nodes are known by their position in
 * the file throughout, and children come before their parents.
 */
import { Animations } from '../actions/animations.ts';
import { type StateChart, stateChartsOf } from '../actions/state-chart.ts';
import { StateMachine } from '../actions/states.ts';
import type { Scene } from '../actions/timeline.ts';
import type { Assets } from '../content/assets.ts';
import type { Game } from '../game/game.ts';
import { ButtonNode } from '../input/button.ts';
import { type Place, Placement } from '../layout/layout.ts';
import { byHand, type SceneNode } from '../nodes/node.ts';
import { convert, getPropertyMap, type PropertyHolder } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { type Value, valueTypes } from '../nodes/values.ts';
import { type Binding, bindingsOf } from './bindings.ts';
import { entry } from './fields.ts';
import { at, each, parametersIn, readingScene, readScene, type SceneData, valueIn } from './file.ts';
import { type AddOn, isKind, kindNames, kinds, lackingFor, type NodeClass } from './kinds.ts';
import { checkResources, hasResources, Resources } from './resources.ts';
import { PLAY_SOUND } from './vocabulary.ts';

/** Code that comes only when a scene needs it. Each registers its kinds. */
const addOns: Readonly<Record<AddOn, () => Promise<unknown>>> = {
  skeleton: () => import('../skeleton/add-on.ts'),
  '3d': () => import('../3d/add-on.ts'),
};
/**
 * Works on the raw records, since there can be no plan yet. An unknown type is passed over here
 * and left to `nodesOf`.
 */
function lackingAddOns({ node, nodeType }: SceneData): AddOn[] {
  const lacking = new Set<AddOn>();
  for (const { type } of node) {
    const kind = kindNames[nodeType[type]?.type ?? -1];
    const addOn = kind && lackingFor(kind);
    if (addOn) lacking.add(addOn);
  }
  return [...lacking];
}

/** A scene file, read and checked once. Scenes are made from it as often as they are shown. */
export class SceneFile {
  /** The plan; until its add-ons are there, only what was read. */
  #read: Plan | SceneData;

  constructor(
    bytes: Uint8Array,
    readonly path: string,
  ) {
    // Has to be set before the next line, as `lacksAddOns` looks at it. If nothing is lacking, a
    // broken plan already throws from the constructor.
    this.#read = readScene(bytes, path);
    if (!this.lacksAddOns) this.#read = this.#plan;
  }

  /** Then `loadAddOns` has to come before all else. */
  get lacksAddOns(): boolean {
    // The field `nodeType` tells raw records from a plan, so `Plan` must not get one of that name.
    return 'nodeType' in this.#read && lackingAddOns(this.#read).length > 0;
  }
  async loadAddOns(): Promise<void> {
    // Loads side by side and doesn't plan yet; the next call of `assets` or `create` does.
    if ('nodeType' in this.#read) await Promise.all(lackingAddOns(this.#read).map((addOn) => addOns[addOn]()));
  }

  get #plan(): Plan {
    const read = this.#read;
    if (!('nodeType' in read)) return read;
    // The plan takes the place of the records. If planning throws, the records stay, and the next
    // use tries again.
    return (this.#read = readingScene(this.path, () => planOf(read)));
  }

  /** Names of all pictures, videos and sounds that its nodes need. */
  get assets(): readonly string[] {
    return this.#plan.assets;
  }

  /** `around` has what the file names but doesn't carry. */
  create(game: Game, around: Assets = game.content): SceneNode {
    const { nodes: records, resources, faces, bindings, charts } = this.#plan;
    // One for each created scene, so the pictures it remembers aren't shared between two openings.
    const assets = resources ? new Resources(resources, around) : around;
    const nodes: SceneNode[] = [];
    // Holds the same array that `build` fills, so the bindings and state machines see the finished
    // nodes.
    const scene: Scene = { nodes, hitTesters: [] };
    try {
      return readingScene(this.path, () => {
        if (records.length === 0) throw new Error('It has no nodes.');
        // Each record adds exactly one node, so positions in `nodes` match those in the plan. The
        // faces, charts and bindings depend on this.
        for (const record of records) build(record, game, assets, nodes);
        // Only now, or every node would ask to be placed while its parents have no size yet.
        for (let i = 0; i < records.length; i++) nodes[i]!.layout = records[i]!.layout ?? nodes[i]!.layout;

        // Comes before the states start, because `face.shown` is taken as the normal picture and a
        // state could already have changed it. One of the two other pictures is enough.
        for (const { button, sprite, names } of faces) {
          const [face, down, disabled] = [nodes[sprite] as SpriteNode, assets.picture(names.down), assets.picture(names.disabled)];
          if (down || disabled) (nodes[button] as ButtonNode).addFace({ sprite: face, up: face.shown, down, disabled });
        }
        // Every machine exists and every binding is made before the first machine starts, so an
        // opening state can already reach other nodes.
        for (const [i, chart] of charts) nodes[i]!.states = new StateMachine(nodes[i]!, chart, scene);
        for (const bind of bindings) bind(scene);
        for (const i of charts.keys()) nodes[i]!.states!.start();
        // The last node is the root: nothing after it could have taken it as a child, and
        // `nodesOf` allows only one node without a parent.
        return nodes.at(-1)!;
      });
    } catch (error) {
      // Goes through the list and not the tree, since after a failure some nodes have no parent
      // yet.
      for (const node of nodes) node.dispose();
      throw error;
    }
  }
}

function build({ kind, children, layout, settings }: NodePlan, game: Game, assets: Assets, nodes: SceneNode[]): void {
  const node = new kind(game);
  // Listed before anything is set, so that `create` can dispose it if a setting throws.
  nodes.push(node);
  node.assets = assets;
  // Without a place it stands with its corner at its position, and is as large as what it shows.
  if (layout) node.layout = byHand;
  else node.pivotX = node.pivotY = 0;
  for (const child of children) node.add(nodes[child]!);
  // Translated here and not in the plan, so each new scene gets the language of its time.
  for (const { holder, value } of settings) holder.set(node, holder.isTranslated ? game.content.translate(value as string) : value);
}

interface Plan {
  readonly nodes: readonly NodePlan[];
  readonly charts: ReadonlyMap<number, StateChart>;
  readonly bindings: readonly Binding[];
  readonly faces: readonly ButtonFace[];
  readonly resources: SceneData | undefined;
  readonly assets: readonly string[];
}
interface NodePlan {
  readonly kind: NodeClass;
  /**
   * Already converted, and in the order in which they must be set. The name is kept for `facesOf`.
   */
  readonly settings: readonly { readonly name: string; readonly holder: PropertyHolder; readonly value: Value }[];
  readonly children: readonly number[];
  readonly layout: Placement | undefined;
}

function planOf(data: SceneData): Plan {
  const nodes = nodesOf(data);
  const classes = nodes.map(({ kind }) => kind);
  const animations = new Animations(data, classes);
  const charts = stateChartsOf(data, animations);
  const bindings = bindingsOf(data, classes, animations);
  // Finds pictures and sounds that only an animation brings in. They appear in no node's settings
  // and would otherwise be missing from `assets`.
  const neededLater = data.target.flatMap(({ action, node, name }) => {
    const record = data.actions[action];
    if (name === PLAY_SOUND && record?.kind === 'method') return parametersIn(data, record.parameterTypes, record.parameters).slice(0, 1);
    const isAsset = classes[node] && getPropertyMap(classes[node]).get(name)?.isAsset;
    return isAsset && record?.kind === 'discrete' ? [valueIn(data, record.valueType, record.value)] : [];
  });
  const shown = nodes.flatMap(({ settings }) => settings.filter(({ holder }) => holder.isAsset).map(({ value }) => value));
  const assets = [...shown, ...neededLater, ...checkResources(data), ...data.imageHitTester.map(({ image }) => image)];
  // Empty names are dropped and repeated ones merged: "a", "", "a" leaves one "a".
  return {
    nodes,
    charts,
    bindings,
    faces: facesOf(nodes),
    resources: hasResources(data) ? data : undefined,
    assets: [...new Set(assets.filter(Boolean).map(String))],
  };
}

function nodesOf(data: SceneData): NodePlan[] {
  // Checks every place, even one that no placement uses.
  const places = each(data, 'place', checked);
  const place = (index: number) => entry(places, index, 'place');
  const layouts = new Map(
    each(data, 'placement', ({ node, wide, narrow, upright }) => [
      node,
      new Placement({ wide: place(wide), narrow: place(narrow), upright: place(upright) }),
    ]),
  );
  // Nodes read so far that have no parent yet.
  const free = new Set<number>();
  const nodes = each(data, 'node', ({ type, properties, values, children }, index): NodePlan => {
    const nodeType = entry(data.nodeType, type, 'node type');
    const kind = kinds[entry(kindNames, nodeType.type, 'kind')];
    const lacking = lackingFor(kindNames[nodeType.type]!);
    if (lacking) throw new Error(`It needs the add-on "${lacking}", which hasn't been loaded.`);
    const holders = getPropertyMap(kind);
    // What this kind of node doesn't have is left out.
    const settings = (nodeType.properties.length > 0 ? properties : []).flatMap((property, i) => {
      // Two steps: the node's number points into the list of its type, and that entry into all
      // properties. With 7 and 9 in the type's list, number 1 means property 9.
      const { name, type } = entry(data.property, entry(nodeType.properties, property, 'property'), 'property');
      // `values` runs beside `properties`. The value is read before the holder is tested, so a
      // broken one is reported even where the class lacks the property.
      const [holder, value] = [holders.get(name), at(`node ${index}, "${name}"`, () => valueIn(data, type, entry(values, i, 'value')))];
      return holder ? { name, holder, value: convert(value, valueTypes[type]!, holder, name) } : [];
    });
    // `delete` answers false for a child that wasn't read yet, that already has a parent, or that
    // is the node itself, which joins the set only afterwards. This rules out circles and shared
    // children.
    for (const child of children) if (!free.delete(child)) throw new Error(`It holds node ${child}, which comes later or lies elsewhere.`);
    free.add(index);
    // The sort is stable: holders without a turn count as 0, and equal turns keep the order of the
    // file.
    settings.sort((one, other) => (one.holder.turn ?? 0) - (other.holder.turn ?? 0));
    return { kind, settings, children, layout: layouts.get(index) };
  });
  // An empty file passes here with 0 roots; `create` refuses it.
  if (free.size > 1) throw new Error(`It has ${free.size} roots.`);
  return nodes;
}

function checked(place: Place): Place {
  const { flow, columns } = place;
  if (flow < -1 || flow > 1) throw new Error(`Its flow is ${flow}, but should be -1, 0 or 1.`);
  if (columns < 1) throw new Error(`It has ${columns} columns, but needs at least 1.`);
  return place;
}

interface ButtonFace {
  readonly button: number;
  readonly sprite: number;
  readonly names: { readonly down: string; readonly disabled: string };
}

function facesOf(nodes: readonly NodePlan[]): ButtonFace[] {
  const isButton = (node: number) => isKind(nodes[node]!.kind, ButtonNode);
  const within = (button: number, parent: number): ButtonFace[] =>
    nodes[parent]!.children.flatMap((sprite) => {
      const { kind, settings } = nodes[sprite]!;
      // A button inside another keeps its own sprites, so the search stops there. Other nodes are
      // searched further down, but sprites aren't.
      if (kind !== SpriteNode && kind !== kinds.stretchSprite) return isButton(sprite) ? [] : within(button, sprite);
      const picture = settings.find(({ name }) => name === 'SpriteName')?.value;
      // For "ui/green" these are "ui/green-pressed" and "ui/green-disabled". Whether such pictures
      // exist shows only in `create`.
      return picture ? [{ button, sprite, names: { down: `${picture}-pressed`, disabled: `${picture}-disabled` } }] : [];
    });
  return [...nodes.keys()].filter(isButton).flatMap((button) => within(button, button));
}
