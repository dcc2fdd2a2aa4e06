/*
 * Turns the source tree of a scene into the record lists of a scene file and then into its bytes.
 * A first walk numbers the nodes and writes their values, places and resources; a second resolves
 * the ids by which nodes name each other, and writes states and actions. The second needs the
 * first to be complete, because an id may mean a node in another branch. Both walks fill the same
 * lists, in which a record is known by its index, and -1 stands for none. Helpers at the end
 * search the tree and translate changes, places and lengths.
 */
import { range } from '../../runtime/numbers.ts';
import { curvePoints } from '../actions/easing.ts';
import { ScrollViewNode } from '../input/scroll-view.ts';
import { type Place, safeties } from '../layout/layout.ts';
import { getPropertyMap, type PropertyHolder } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { colorOf, type Value, type ValueType, valueTypes } from '../nodes/values.ts';
import { writeParticles } from '../particles/write.ts';
import { blends, depthStencils, samplers, stored } from '../render/render-states.ts';
import { type ActionRecord, emptyScene, poolOf, writeScene } from './file.ts';
import { isKind, type Kind, kindNames, kinds, lackingFor } from './kinds.ts';
import {
  type Changes,
  type Ease,
  full,
  type KindLook,
  type Length,
  type OtherPlace,
  type SceneSource,
  type SourceNode,
  type Step,
} from './source.ts';
import {
  ANY_STATE,
  ENTER_STATE,
  EVENT_RULE,
  interpolations,
  type OutputType,
  outputTypes,
  PLAY_SOUND,
  SIGNAL_RULE,
  timeFunctions,
} from './vocabulary.ts';
import { pointOf, propertiesOf } from './words.ts';

/** The scene as a file. A mistake in the source is an error that names the scene and what is wrong in it. */
export function compileScene({ path, root }: SceneSource): Uint8Array {
  try {
    // The constructor does the whole compilation, so a compiler serves one scene and its `scene`
    // is complete as soon as it exists.
    return writeScene(new Compiler(root).scene);
  } catch (error) {
    throw new Error(`Scene ${path}: ${error instanceof Error ? error.message : error}`, { cause: error });
  }
}

/** A node of the source, and its place in the file. */
interface Numbered {
  readonly source: SourceNode;
  readonly kind: Kind;
  /**
   * The position in `scene.node`, by which the other records name this node.
   */
  readonly index: number;
  readonly children: readonly Numbered[];
}

/** A value of the source as the file holds it. */
function valueFor({ type, words }: PropertyHolder, value: unknown): Value {
  // A property with a list of words is stored as the position of the word in that list, so the
  // order of the list is part of the format.
  if (words) return words.indexOf(value);
  // Only a colour given as text is converted; a value that isn't text passes through as it is.
  return type === 'COLOR' && typeof value === 'string' ? colorOf(value) : (value as Value);
}

/**
 * Several kinds of the source share one kind of the file: holders and clips are plain containers,
 * and a sprite becomes a `stretchSprite` as soon as it has `stretch`. Properties are checked
 * against the kind answered here, not the one in the source.
 */
function kindOf(source: SourceNode): Kind {
  if (source.kind === 'byKind') return source.type;
  if (source.kind === 'holder' || source.kind === 'clip') return 'container';
  return source.kind === 'sprite' && source.stretch ? 'stretchSprite' : source.kind;
}

/**
 * Collects the records of one scene. Lists are only ever appended to, because an index once handed
 * out must keep its meaning.
 */
class Compiler {
  readonly scene = emptyScene();
  /** Those that it uses. */
  readonly #kinds: Kind[] = [];
  /** By list, the places of what is in it. */
  readonly #known = new Map<unknown, Map<string, number>>();

  constructor(root: SourceNode) {
    // The argument is evaluated first, so the whole tree is numbered before any id is looked up.
    this.#wire(this.#node(root), []);
    const all = [...this.scene.property.keys()];
    // A node stores its type as an index into `#kinds`, so the types are written in just that
    // order. Each one lists all properties of the scene, which is why this waits until the nodes
    // have filled `scene.property`.
    for (const kind of this.#kinds) this.scene.nodeType.push({ type: kindNames.indexOf(kind), properties: all, methods: [] });
  }

  /** Answers its place in the list; what is there already isn't added again. */
  #once<T>(list: T[], entry: T): number {
    // The list object itself is the key, so equal entries of two different lists never mix.
    const places = this.#known.get(list) ?? this.#known.set(list, new Map()).get(list)!;
    // Entries count as equal when their JSON is, which includes the order of their keys: `{ x, y
    // }` and `{ y, x }` would be stored twice.
    const key = JSON.stringify(entry);
    // This needs `??` and not `||`, since 0 is the valid index of the first entry.
    return places.get(key) ?? places.set(key, add(list, entry)).get(key)!;
  }
  /**
   * The index is one into the pool of that type, so it means nothing without the type beside it.
   * Booleans are stored as 0 or 1.
   */
  #value = (type: ValueType, value: Value): number =>
    this.#once(poolOf(this.scene, type), typeof value === 'boolean' ? Number(value) : value);

  /**
   * Writes a node after its children, as its record holds their indices. So a child has a lower
   * index than its parent, and the root is the last node.
   */
  #node(source: SourceNode): Numbered {
    const { scene } = this;
    const children = ('children' in source ? source.children : []).map((child) => this.#node(child));
    const kind = kindOf(source);
    if (lackingFor(kind)) throw new Error(`A ${kind} is made by the functions in engine/${lackingFor(kind)}/source.ts.`);
    const holders = getPropertyMap(kinds[kind]);
    // `x`, `y` and `scale` belong to its place.
    const { x: _x, y: _y, scale: _scale, ...look } = source;
    // One word of the source may stand for several properties of the file, or for none.
    const words = Object.entries(look).flatMap(([word, value]) => propertiesOf(word, value));
    const named = Object.entries(source.properties ?? {});
    // Only names given under `properties` are checked. Words that this kind of node has no
    // property for are dropped below without an error.
    const unknown = named.find(([name]) => !holders.has(name));
    if (unknown) throw new Error(`A ${kind} has no property "${unknown[0]}". It has: ${[...holders.keys()].join(', ')}.`);
    const values = [...words, ...named, ...this.#resources(source)].flatMap(([name, value]) => {
      const holder = holders.get(name);
      return holder ? { name, type: holder.type, value: valueFor(holder, value) } : [];
    });
    // `properties` and `values` run in parallel: the value at position i belongs to the property
    // at position i. Neither may be filtered or sorted alone.
    const node = add(scene.node, {
      type: this.#once(this.#kinds, kind),
      properties: values.map(({ name, type }) => this.#once(scene.property, { name, type: valueTypes.indexOf(type) })),
      values: values.map(({ type, value }) => this.#value(type, value)),
      children: children.map((child) => child.index),
    });
    // What `narrow` or `upright` leaves out is taken from the node itself. Without such a variant
    // the place is equal to the wide one, and `#once` answers the same index. A node with only
    // `upright: { at: 'left' }` thus stores two places, not three.
    const place = (other?: OtherPlace) => this.#once(scene.place, placeOf({ ...source, ...other }));
    add(scene.placement, { node, wide: place(), narrow: place(source.narrow), upright: place(source.upright) });
    return { source, kind, index: node, children };
  }

  /** Writes what a node shows that is more than a value, and answers the property that names it. */
  #resources(source: SourceNode): [string, unknown][] {
    const { scene } = this;
    // The children are in the list already and this node is not, so the length is the index that
    // it is about to get. That makes the name unique within the scene.
    const name = `${source.kind} ${scene.node.length}`;
    if (source.kind === 'frames') {
      add(scene.textureSheet, { name, textures: source.pictures.map((picture) => this.#value('STRING', picture)) });
      return [['TextureSheetName', name]];
    }
    // This comes before the branches below because they return, and a look may have files,
    // pictures or records besides its layers, font or skin.
    if (source.kind === 'byKind') this.#carry(name, source);
    if (source.kind === 'byKind' && source.layers) {
      writeParticles(
        scene,
        name,
        source.layers,
        (text) => this.#value('STRING', text),
        (list) => this.#once(scene.lists, list),
      );
      return [['ParticleName', name]];
    }
    if (source.kind === 'byKind' && source.font) {
      const { picture, lineHeight, frames } = source.font;
      add(scene.glyphMap, { name, textureName: picture, lineHeight, frames: frames.map((frame) => this.#once(scene.glyphFrame, frame)) });
      return [['FontName', name]];
    }
    if (source.kind === 'byKind' && source.skin) {
      const { picture, indices } = source.skin;
      // A vertex stores only how many bones it has, and `boneVertices` is one flat list in the
      // order of the vertices. With 2 and 3 bones, its first two entries belong to the first
      // vertex and the next three to the second. Both lists must keep that order.
      const vertices = source.skin.vertices.map(({ uv, bones }) => add(scene.skinnedVertex, { uv, boneVertexCount: bones.length }));
      const boneVertices = source.skin.vertices.flatMap(({ bones }) => bones.map((bone) => add(scene.boneVertex, bone)));
      add(scene.skinnedMesh, { name, textureName: picture, vertices, boneVertices, indices });
      return [['MeshName', name]];
    }
    if (source.kind !== 'mesh') return [];
    const { picture, points, pointsAcross: across, pointsDown: down } = source;
    const vertex = (at: number) => {
      // Four numbers make a point, its position and then its texture coordinates: point 2 is at 8
      // to 11 in `points`.
      const [x, y, u, v] = points.slice(4 * at, 4 * at + 4) as [number, number, number, number];
      return add(scene.meshVertex, { position: { x, y }, textureCoordinates: { x: u, y: v } });
    };
    const grid = range(across * down);
    const form = (i: number) => grid.map((at) => vertex(i * grid.length + at));
    // `points` holds the grid once for each form, one after the other. A grid of 3 by 2 has 6
    // points, so 48 numbers are 12 points and give 2 forms, the second made of points 6 to 11.
    const forms = Array.from({ length: points.length / 4 / grid.length }, (_, i) => this.#once(scene.lists, form(i)));
    // One cell for each point that has a neighbour to the right and one below; the last row is cut
    // off and the last column is skipped. In a grid of 3 by 2, point 0 gives 0, 1, 3, 4, point 1
    // gives 1, 2, 4, 5, and point 2 gives nothing. The indices count within one form, so they fit
    // all forms.
    const indices = grid.slice(0, -across).flatMap((i) => ((i + 1) % across > 0 ? [i, i + 1, i + across, i + across + 1] : []));
    add(scene.mesh, { name, textureName: picture, forms, indices, corners: 4, size: { width: 1, height: 1 } });
    return [['MeshName', name]];
  }

  /**
   * Adds what a look brings along ready-made. Its pictures become a sheet under the name that the
   * caller made for the node.
   */
  #carry(sheet: string, { files = {}, pictures, records = {} }: KindLook): void {
    const { scene } = this;
    for (const [name, bytes] of Object.entries(files)) {
      // Rounded up to whole words, the rest staying zero: 5 bytes take 2 words. The true length is
      // stored beside them, so the padding can be told from the content.
      const words = new Int32Array(Math.ceil(bytes.length / 4));
      new Uint8Array(words.buffer).set(bytes);
      // Several nodes may bring the same file; with equal name and bytes it is stored once.
      this.#once(scene.file, { name, length: bytes.length, words: [...words] });
    }
    if (pictures) add(scene.textureSheet, { name: sheet, textures: pictures.map((picture) => this.#value('STRING', picture)) });
    // These records are appended unchanged, and equal ones are not merged.
    for (const [section, all] of Object.entries(records)) (scene[section as keyof typeof records] as unknown[]).push(...all);
  }

  /**
   * Writes which node this one follows. The kind of the node decides on the record, and every kind
   * not named here gets a plain aim.
   */
  #aim({ kind, index }: Numbered, id: string, bones: readonly string[], family: readonly Numbered[]): void {
    const { scene } = this;
    // All ids are resolved before the kind is looked at, so an unknown bone is an error even where
    // the record has no field for it. Bones not given are -1.
    const [target, bone2 = -1, bone3 = -1] = [id, ...bones].map((one) => nearest(family, 'target or bone', one, 'node', kinds.container));
    if (kind === 'twoBoneIk') add(scene.twoBoneIk, { ikNode: index, target: target!, bone2 });
    else if (kind === 'threeBoneIk') add(scene.threeBoneIk, { ikNode: index, target: target!, bone2, bone3 });
    else if (kind === 'blendTransform') add(scene.blendNode, { blendNode: index, target: target! });
    else if (kind === 'particles') add(scene.particleBlendPosition, { blendPositionModel: target!, particleNode: index });
    else add(scene.aim, { node: index, target: target! });
  }

  /** Writes all that names other nodes. `around` are those in which this one lies, the nearest first. */
  #wire(node: Numbered, around: readonly Numbered[]): void {
    const { scene } = this;
    const { source, index } = node;
    // The node itself comes first, so that searches by id begin below it and then widen step by
    // step to its ancestors.
    const family = [node, ...around];
    // States are written before the tap and before the children, because `#tap` looks for them in
    // `scene.state`, for this node and for those around it.
    this.#states(node);
    if (source.enters) this.#tap(source.enters, family);
    for (const [name, step] of Object.entries(source.actions ?? {}))
      add(scene.namedAction, { node: index, name, action: this.#animation(node, step) });
    if (source.shape) add(scene.imageHitTester, { image: source.shape, transform: index, filter: index, edge: 128 });
    const { blend, sampler, depthStencil } = source;
    // One of the three is enough for a record; the others stay -1. Equal states are shared by all
    // nodes that use them.
    if (blend || sampler || depthStencil)
      add(scene.renderState, {
        node: index,
        blend: blend ? this.#once(scene.blend, stored(typeof blend === 'string' ? blends[blend] : blend)) : -1,
        sampler: sampler ? this.#once(scene.sampler, stored(samplers[sampler])) : -1,
        rasterizer: -1,
        depthStencil: depthStencil ? this.#once(scene.depthStencil, stored(depthStencils[depthStencil])) : -1,
      });

    // The node is what gets drawn into the target, so its own index is the output and the node
    // found by id is the renderer.
    const output = (targetRenderer: number, type: OutputType) =>
      add(scene.textureOutput, { targetRenderer, outputTypes: [outputTypes.indexOf(type)], outputNodes: [index] });
    if (source.mask) output(nearest(family, 'mask', source.mask, 'picture', SpriteNode), 'MASK_MODEL_OUTPUT');
    if (source.kind === 'copy') output(nearest(family, 'source', source.source, 'target', kinds.target), 'TEXTURE_RENDERER_OUTPUT');
    if (source.kind === 'byKind' && source.occlusion)
      output(nearest(family, 'occlusion', source.occlusion, 'picture', SpriteNode), 'LIGHT_MAP_OUTPUT');
    if (source.kind === 'byKind' && source.light) {
      const lightTransform = nearest(family, 'light', source.light, 'node', kinds.container);
      add(scene.lightMap, { lightTransform, lightMapRenderTransform: index, lightMap: index });
    }
    if (source.kind === 'byKind' && source.target) this.#aim(node, source.target, source.bones ?? [], family);
    if (source.kind === 'scrollBar') {
      const scrollArea = nearest(family, 'source', source.source, 'list, area or table', ScrollViewNode);
      const [width, height] = source.size ?? full;
      // A bar is upright if its width is a number and its height is either not a number or
      // greater. So 8 by 200 is upright, while 200 by 8 and 10 by 10 lie flat.
      const isUpright = typeof width === 'number' && (typeof height !== 'number' || height > width);
      add(scene.scrollBars, { scrollArea, hScrollBar: isUpright ? -1 : index, vScrollBar: isUpright ? index : -1 });
    }
    for (const child of node.children) this.#wire(child, family);
  }

  /** Several groups are the children of one parallel state. Every state is entered by the event of its name, from any other. */
  #states(node: Numbered): void {
    const { scene } = this;
    // A node may have no states, one group or a list of groups; this makes a list of all three.
    const groups = [node.source.states ?? []].flat();
    const state = (id: string, parent: number, first: boolean, isParallel = false) =>
      add(scene.state, { id, node: node.index, parent, first, isParallel });
    const all = groups.length > 1 ? state('', -1, true, true) : -1;
    for (const group of groups) {
      // A single group hangs its states directly on -1. With two groups there is a parallel state
      // on top, one state for each group below it, and the states of the source below those.
      const parent = all < 0 ? all : state('', all, true);
      for (const [id, step] of Object.entries<Step>(group)) {
        // The state is added first, because the transition and the action that follow need its
        // index.
        const target = state(id, parent, id === node.source.state);
        const [parameterTypes, parameters] = [[valueTypes.indexOf('STRING')], [this.#value('STRING', id)]];
        // States with the same name share one rule, even across nodes, so one event can move all
        // of them.
        const rule = this.#once(scene.rule, { ruleType: EVENT_RULE, parameterTypes, parameters, comparers: [] });
        add(scene.transition, { source: ANY_STATE, target, rule });
        add(scene.onEnter, { state: target, action: this.#animation(node, step) });
      }
    }
  }

  /**
   * Lets a tap on the node enter a state of its own or of an ancestor. The nearest one that has a
   * state of that name wins.
   */
  #tap(enters: string, family: readonly Numbered[]): void {
    const { scene } = this;
    // `findIndex` answers -1 for a node without the state, and 0 is a real state, hence the test
    // for `>= 0` below.
    const targets = family.map(({ index }) => scene.state.findIndex(({ id, node }) => node === index && id === enters));
    const target = targets.find((state) => state >= 0);
    if (target === undefined) throw new Error(`A tap should enter the state "${enters}", but neither the node nor one around it has that.`);
    // Each tap gets a rule of its own. The records are equal, so `#once` would merge them, and the
    // transitions of different taps would then hang on the same rule.
    const rule = add(scene.rule, { ruleType: SIGNAL_RULE, parameterTypes: [], parameters: [], comparers: [] });
    add(scene.transition, { source: ANY_STATE, target, rule });
    add(scene.signal, { source: family[0]!.index, name: 'Clicked', parameterTypes: [], targetStates: [target], targetRules: [rule] });
  }

  /** What moves only later in the state stands at the start of its way from the state's first moment on. */
  #animation(node: Numbered, step: Step): number {
    const starts = new Map<string, readonly number[]>();
    // `#step` fills `starts` while it writes the actions, so the map can be read only after this
    // call.
    const action = this.#step(node, step, starts);
    const first = [...starts.values()].flat();
    return this.#group('sequence', [...first, action]);
  }

  #add = (action: ActionRecord): number => add(this.scene.actions, action);
  /**
   * A group of one is replaced by its child, which saves a record. An empty group is still
   * written, so there is an index to answer in any case.
   */
  #group = (kind: 'sequence' | 'parallel', children: readonly number[]) =>
    children.length === 1 ? children[0]! : this.#add({ kind, children });

  /**
   * Writes a step and all within it, and answers the index of its outermost action. `starts` is
   * handed through unchanged, as it belongs to the whole state.
   */
  #step(node: Numbered, step: Step, starts: Starts): number {
    // A step without `do` is a list of steps that run one after the other.
    if (!('do' in step))
      return this.#group(
        'sequence',
        step.map((one) => this.#step(node, one, starts)),
      );
    switch (step.do) {
      case 'wait':
        return this.#add({ kind: 'empty', duration: step.ms });
      case 'par':
        return this.#group(
          'parallel',
          step.steps.map((one) => this.#step(node, one, starts)),
        );
      case 'repeat': {
        const child = this.#step(node, step.steps, starts);
        // An endless repeat is written as 0 iterations, since `Infinity` can't be stored as a
        // whole number.
        return this.#add({ kind: 'repeat', iterations: step.times === Infinity ? 0 : step.times, child });
      }
      case 'eased': {
        const children = step.steps.map((one) => this.#step(node, one, starts));
        // A linear ease has no curve, so it is written without parameters.
        const points: readonly number[] = step.ease === 'linear' ? [] : curvePoints[step.ease];
        const timeFunction = timeFunctions.indexOf(step.ease === 'linear' ? 'linear' : 'bezier');
        return this.#add({ kind: 'easedSequence', children, timeFunction, parameters: points.map((point) => this.#value('FLOAT', point)) });
      }
      case 'on':
        // From here on the steps apply to a node further down, but still share `starts`; this is
        // why its keys contain the index of the node.
        return this.#step(below(node, step.id), step.steps, starts);
      case 'play':
        return this.#call(node, ENTER_STATE, step.state);
      case 'sound':
        return this.#call(node, PLAY_SOUND, step.name, step.volume);
      case 'call':
        return this.#call(node, step.method);
      case 'skeleton': {
        const action = this.#add(step.action);
        add(this.scene.target, { action, node: node.index, name: '' });
        return action;
      }
      case 'raise':
        return this.#call(node, 'RaiseEvent', step.event);
      case 'to':
        return this.#group(
          'parallel',
          changesOf(step.changes).map((change) => this.#change(node, change, step, starts)),
        );
    }
  }

  /**
   * Writes a call of a method on the node. Texts are passed as `STRING` and other values as
   * `FLOAT`, with types and parameters in parallel.
   */
  #call(node: Numbered, method: string, ...values: readonly Value[]): number {
    const types = values.map((value): ValueType => (typeof value === 'string' ? 'STRING' : 'FLOAT'));
    const action = this.#add({
      kind: 'method',
      doOnInterrupt: false,
      parameterTypes: types.map((type) => valueTypes.indexOf(type)),
      parameters: values.map((value, i) => this.#value(types[i]!, value)),
    });
    // The action itself doesn't say whom it acts on; this record ties it to the node and the
    // method.
    add(this.scene.target, { action, node: node.index, name: method });
    return action;
  }

  /**
   * Writes the change of one property, as a jump or as a movement, depending on its type and
   * duration.
   */
  #change(node: Numbered, { name, ...change }: Change, { ms, ease }: { ms: number; ease: Ease }, starts: Starts): number {
    const holder = getPropertyMap(kinds[node.kind]).get(name);
    // A property that this kind lacks still takes its time, so that the steps after it don't begin
    // too early.
    if (!holder) return this.#add({ kind: 'empty', duration: ms });
    const { type } = holder;
    const [start, end] = [change.start === undefined ? undefined : valueFor(holder, change.start), valueFor(holder, change.end)];
    const valueType = valueTypes.indexOf(type);
    const acting = (record: ActionRecord) => {
      const action = this.#add(record);
      add(this.scene.target, { action, node: node.index, name });
      return action;
    };
    // `Playing` is changed by calling a method, not by setting a value.
    const set = (value: Value) =>
      name === 'Playing'
        ? this.#call(node, value ? 'Play' : 'Stop')
        : acting({ kind: 'discrete', valueType, value: this.#value(type, value), duration: 0 });

    const key = `${node.index} ${name}`;
    // Only the first change of a property in a state decides on its start. If that one names no
    // start, an empty entry is kept, so that a later change that has one doesn't set the property
    // at the begin of the state.
    if (!starts.has(key)) starts.set(key, start === undefined ? [] : [set(start)]);
    // `true` is set at once and `false` only when the time is over. With 300 ms, something that is
    // switched on is there from the first moment, and something switched off stays until the last.
    if (ms === 0 || end === true) return set(end);
    // There is nothing between two texts or two words, so these wait for the whole duration and
    // then jump.
    if (typeof end === 'string' || end === false || holder.words)
      return this.#add({ kind: 'sequence', children: [this.#add({ kind: 'empty', duration: ms }), set(end)] });
    const way = { valueType, start: start === undefined ? -1 : this.#value(type, start), end: this.#value(type, end), duration: ms };
    // The linear record is used only with a known start. Without one, `start` is -1 and the change
    // is written as an interpolation, even if it is linear.
    if (ease === 'linear' && start !== undefined) return acting({ kind: 'linear', ...way });
    const [x1, y1, x2, y2] = ease === 'linear' ? [0, 0, 1, 1] : curvePoints[ease];
    const interpolation = interpolations.indexOf(ease === 'linear' ? 'INTERPOLATION_LINEAR' : 'INTERPOLATION_CUBIC_BEZIER');
    // The second control point comes before the first in the file.
    return acting({ kind: 'interpolate', ...way, interpolation, controlPoints: [x2, y2, x1, y1] });
  }
}

/** Of a state: what each property that it moves is set to at its begin, where the source says so. */
type Starts = Map<string, readonly number[]>;

/** Answers its place in the list. */
const add = <T>(list: T[], entry: T): number => list.push(entry) - 1;

/** The nearest first. */
function allBelow(node: Numbered): Numbered[] {
  const all = [...node.children];
  // The loop also visits what is pushed while it runs, so this goes down level by level: with
  // children a and b, and c below a, the order is a, b, c. The node itself isn't among them.
  for (const { children } of all) all.push(...children);
  return all;
}

/** The nearest node further down with this id. */
function below(node: Numbered, id: string): Numbered {
  const all = allBelow(node);
  const found = all.find(({ source }) => source.id === id);
  if (found) return found;
  const known = all.flatMap(({ source }) => source.id ?? []);
  throw new Error(`A state moves "${id}", but below "${node.source.id ?? node.source.kind}" there are only: ${known.join(', ')}.`);
}

/** The place in the file of the node that another one means by an id. */
function nearest(family: readonly Numbered[], role: string, id: string, what: string, kind: Parameters<typeof isKind>[1]): number {
  // Searches below the node first, then below each ancestor in turn. A node with the right id but
  // another kind is passed over. The root is below nothing, so it is never found.
  const other = family.flatMap(allBelow).find((node) => node.source.id === id && isKind(kinds[node.kind], kind));
  if (!other) throw new Error(`The ${role} of a node should be "${id}", but there is no ${what} with that id.`);
  return other.index;
}

interface Change {
  readonly name: string;
  /**
   * Undefined if the source gives only the end.
   */
  readonly start: Value | undefined;
  readonly end: Value;
}
/**
 * An array is read as start and end, anything else as the end alone: `[0, 1]` goes from 0 to 1,
 * while `5` goes to 5 from no stated start.
 */
const endsOf = (change: unknown): readonly (Value | undefined)[] => (Array.isArray(change) ? change : [undefined, change as Value]);
const changesOf = ({ properties = {}, ...changes }: Changes): Change[] => [
  ...Object.entries(changes).flatMap(([word, change]) => {
    const [start, end] = endsOf(change);
    const starts = propertiesOf(word, start);
    // A word may stand for several properties, so starts and ends are paired by position.
    return propertiesOf(word, end).map(([name, end], i) => ({ name, start: starts[i]?.[1] as Value | undefined, end: end as Value }));
  }),
  ...Object.entries(properties).map(([name, change]) => ({ name, start: endsOf(change)[0], end: endsOf(change)[1]! })),
];

function placeOf(source: SourceNode & OtherPlace): Place {
  const { kind, at, x = 0, y = 0, margin = 0, flow, columns = 1, gap = 0, fit = 0, scale = 1, safe = false, gone = false } = source;
  // In a flow everything but a list takes the size of its content; elsewhere only the kinds named
  // here do, and the others fill their container. An explicit `size` overrides both.
  const isAsLargeAsItsContent = flow
    ? kind !== 'list'
    : ['sprite', 'frames', 'mesh', 'copy', 'text', 'progress', 'button', 'toggle', 'slider'].includes(kind);
  const [width, height] = source.size ?? (isAsLargeAsItsContent ? ['own', 'own'] : full);
  // Choices are stored as numbers: `flow` is 0 for right, 1 for down and -1 for none. A fit of
  // `cover` is a flag of its own and leaves `fit` at 0.
  return {
    at: pointOf(at),
    offset: [x, y],
    size: [lengthOf(width), lengthOf(height)],
    margin: typeof margin === 'number' ? [margin, margin, margin, margin] : margin,
    fit: fit === 'cover' ? 0 : fit,
    cover: fit === 'cover',
    scale,
    flow: flow ? ['right', 'down'].indexOf(flow) : -1,
    columns,
    gap,
    safe: safeties.indexOf(safe),
    gone,
    minSize: source.minSize ?? [0, 0],
    minimumFromPref: source.minimumFromPref ?? false,
    collapseEmptyText: source.collapseEmptyText ?? false,
  };
}

/**
 * A length is a share of something plus units, and negative units mean the size of the content:
 * 120 gives 120 units, `own` gives -1, `up to 300` gives -300, and `50%` gives a share of 0.5.
 */
function lengthOf(length: Length) {
  if (typeof length === 'number') return { share: 0, units: length };
  if (length === 'own') return { share: 0, units: -1 };
  return length.startsWith('up to ') ? { share: 0, units: -Number(length.slice(6)) } : { share: parseFloat(length) / 100, units: 0 };
}
