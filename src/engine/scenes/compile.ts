import type { Place } from '../layout/layout.ts';
import { colorOf } from '../nodes/values.ts';
import { type ActionRecord, emptyScene, writeScene } from './file.ts';
import { type Anchor, type Changes, full, type Length, type OtherPlace, type SceneSource, type SourceNode, type Step } from './source.ts';
import {
  byName,
  type Easing,
  easings,
  type Kind,
  kinds,
  masks,
  type Method,
  properties,
  type Property,
  sources,
  type Value,
  type ValueType,
  valueTypes,
} from './vocabulary.ts';

/** The scene as a file. A mistake in the source is an error that names the scene and what is wrong in it. */
export function compileScene({ path, root }: SceneSource): Uint8Array {
  try {
    return writeScene(new Compiler(root).scene);
  } catch (error) {
    throw new Error(`Scene ${path}: ${error instanceof Error ? error.message : error}`, { cause: error });
  }
}

/** A node of the source, and its place in the file. */
interface Numbered {
  readonly source: SourceNode;
  readonly index: number;
  readonly children: readonly Numbered[];
}

class Compiler {
  readonly scene = emptyScene();
  readonly #places = new Map<string, number>();

  constructor(root: SourceNode) {
    this.#states(this.#node(root), []);
    const all = [...this.scene.property.keys()];
    for (const type of kinds.keys()) this.scene.nodeType.push({ type, properties: all, methods: [] });
  }

  #node(source: SourceNode): Numbered {
    const children = ('children' in source ? source.children : []).map((child) => this.#node(child));
    const values = valuesOf(source);
    const index = add(this.scene.node, {
      type: kinds.indexOf(source.kind),
      properties: values.map(([name]) => this.#property(name)),
      values: values.map(([name, value]) => this.#value(properties[name], value)),
      children: children.map((child) => child.index),
      places: {
        wide: this.#place(source),
        narrow: this.#place(source, source.narrow),
        upright: this.#place(source, source.upright),
      },
    });
    return { source, index, children };
  }

  #property(name: Property): number {
    const known = this.scene.property.findIndex((property) => property.name === name);
    return known < 0 ? add(this.scene.property, { name, type: valueTypes.indexOf(properties[name]) }) : known;
  }

  #value(type: ValueType, value: Value): number {
    if (typeof value === 'string') return addOnce(this.scene.texts, value);
    if (typeof value === 'object')
      return add(
        this.scene.numbers,
        value.map((number) => add(this.scene.float, number)),
      );
    return addOnce(type === 'float' ? this.scene.float : this.scene.int, Number(value));
  }

  #place(source: SourceNode, other?: OtherPlace): number {
    const place = placeOf({ ...source, ...other });
    const key = JSON.stringify(place);
    if (!this.#places.has(key)) this.#places.set(key, add(this.scene.place, place));
    return this.#places.get(key)!;
  }

  /** `around` are the nodes in which this one lies, the nearest first. */
  #states(node: Numbered, around: readonly Numbered[]): void {
    const { states = [], state: first, enters } = node.source;
    const { scene } = this;
    for (const [group, named] of [states].flat().entries())
      for (const [id, step] of Object.entries<Step>(named)) {
        const target = add(scene.state, { id, node: node.index, group, first: id === first });
        const parameters = [this.#value('text', id)];
        const rule = add(scene.rule, { ruleType: byName, parameterTypes: [valueTypes.indexOf('text')], parameters, comparers: [] });
        add(scene.transition, { source: -1, target, rule });
        add(scene.onEnter, { state: target, action: this.#animation(node, step) });
      }
    if (enters) {
      const target = [node, ...around].map(({ index }) => scene.state.findIndex(({ id, node }) => node === index && id === enters));
      const nearest = target.find((state) => state >= 0);
      if (nearest === undefined)
        throw new Error(`A tap should enter the state "${enters}", but neither the node nor one around it has that.`);
      add(scene.signal, { source: node.index, name: 'tapped', parameterTypes: [], targetStates: [nearest], targetRules: [] });
    }
    const { source } = node;
    if (source.mask) this.#link(node, 'mask', source.mask, masks, around);
    if ('source' in source) this.#link(node, 'source', source.source, sources[source.kind]!, around);
    for (const child of node.children) this.#states(child, [node, ...around]);
  }

  #link(node: Numbered, name: string, id: string, kinds: readonly Kind[], around: readonly Numbered[]): void {
    const other = [node, ...around].flatMap(allBelow).find(({ source }) => source.id === id && kinds.includes(source.kind));
    if (!other) throw new Error(`The ${name} of a node should be "${id}", but there is no ${kinds.join(' or ')} with that id.`);
    add(this.scene.link, { node: node.index, name, other: other.index });
  }

  /** What moves only later in the state stands at the start of its way from the state's first moment on. */
  #animation(node: Numbered, step: Step): number {
    const starts = new Map<string, readonly number[]>();
    const action = this.#step(node, step, starts);
    const first = [...starts.values()].flat();
    return this.#group('sequence', [...first, action]);
  }

  #add = (action: ActionRecord): number => add(this.scene.actions, action);
  #group = (kind: 'sequence' | 'parallel', children: readonly number[]) =>
    children.length === 1 ? children[0]! : this.#add({ kind, children });

  #step(node: Numbered, step: Step, starts: Starts): number {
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
        return this.#add({ kind: 'repeat', iterations: step.times === Infinity ? 0 : step.times, child });
      }
      case 'eased': {
        const children = step.steps.map((one) => this.#step(node, one, starts));
        return this.#add({ kind: 'easedSequence', children, timeFunction: easings.indexOf(step.ease), parameters: [] });
      }
      case 'on':
        return this.#step(below(node, step.id), step.steps, starts);
      case 'play':
        return this.#call(node, 'enter', step.state);
      case 'sound':
        return this.#call(node, 'sound', step.name, step.volume);
      case 'raise':
        return this.#call(node, 'raise', step.event);
      case 'to':
        return this.#group(
          'parallel',
          changesOf(step.changes).map((change) => this.#change(node, change, step, starts)),
        );
    }
  }

  #call(node: Numbered, method: Method, ...values: readonly Value[]): number {
    const types = values.map((value): ValueType => (typeof value === 'string' ? 'text' : 'float'));
    const action = this.#add({
      kind: 'method',
      doOnInterrupt: false,
      parameterTypes: types.map((type) => valueTypes.indexOf(type)),
      parameters: values.map((value, i) => this.#value(types[i]!, value)),
    });
    add(this.scene.target, { action, node: node.index, name: method });
    return action;
  }

  #change(node: Numbered, { name, start, end }: Change, { ms, ease }: { ms: number; ease: Easing }, starts: Starts): number {
    const type = properties[name];
    const valueType = valueTypes.indexOf(type);
    const acting = (record: ActionRecord) => {
      const action = this.#add(record);
      add(this.scene.target, { action, node: node.index, name });
      return action;
    };
    const set = (value: Value) => acting({ kind: 'discrete', valueType, value: this.#value(type, value), duration: 0 });

    const key = `${node.index} ${name}`;
    if (!starts.has(key)) starts.set(key, start === undefined ? [] : [set(start)]);
    if (ms === 0 || end === true) return set(end);
    if (end === false) return this.#add({ kind: 'sequence', children: [this.#add({ kind: 'empty', duration: ms }), set(end)] });
    return acting({
      kind: 'interpolate',
      valueType,
      start: start === undefined ? -1 : this.#value(type, start),
      end: this.#value(type, end),
      duration: ms,
      curve: easings.indexOf(ease),
    });
  }
}

/** Of a state: what each property that it moves is set to at its begin, where the source says so. */
type Starts = Map<string, readonly number[]>;

/** Answers its place in the list. */
const add = <T>(list: T[], entry: T): number => list.push(entry) - 1;
const addOnce = <T>(list: T[], entry: T): number => (list.includes(entry) ? list.indexOf(entry) : add(list, entry));

/** The nearest first. */
function allBelow(node: Numbered): Numbered[] {
  const all = [...node.children];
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

const share = (text: string, low: string, high: string) => (text.includes(low) ? 0 : text.includes(high) ? 1 : 0.5);
const pointOf = (anchor: Anchor = 'middle') => [share(anchor, 'left', 'right'), share(anchor, 'top', 'bottom')] as const;

/** Words of the source for what the node calls otherwise. */
const translated: { readonly [word: string]: (value: any) => { readonly [name in Property]?: Value } } = {
  hidden: (value: boolean) => ({ visible: !value }),
  tint: (value: string) => ({ color: colorOf(value) }),
  scale: (value: number) => ({ scaleX: value, scaleY: value }),
  pivot: (value: Anchor) => ({ pivotX: pointOf(value)[0], pivotY: pointOf(value)[1] }),
  align: (value: Anchor) => ({ alignX: pointOf(value)[0], alignY: pointOf(value)[1] }),
  on: (value: boolean) => ({ checked: value }),
  type: (value: string) => ({ inputType: value }),
};
const inNode = (word: string, value: unknown) =>
  Object.entries(translated[word]?.(value) ?? (word in properties ? { [word]: value } : {})) as [Property, Value][];

/** `x`, `y` and `scale` belong to its place. */
const valuesOf = ({ x: _x, y: _y, scale: _scale, ...look }: SourceNode) =>
  Object.entries(look).flatMap(([word, value]) => inNode(word, value));

interface Change {
  readonly name: Property;
  readonly start: Value | undefined;
  readonly end: Value;
}
const changesOf = (changes: Changes): Change[] =>
  Object.entries(changes).flatMap(([word, change]: [string, unknown]) => {
    const [start, end] = Array.isArray(change) ? change : [undefined, change];
    const starts = start === undefined ? [] : inNode(word, start);
    return inNode(word, end).map(([name, end], i) => ({ name, start: starts[i]?.[1], end }));
  });

function placeOf(source: SourceNode & OtherPlace): Place {
  const { kind, at, x = 0, y = 0, margin = 0, flow, columns = 1, gap = 0, fit = 0, scale = 1, safe = false, gone = false } = source;
  const isAsLargeAsItsContent = flow
    ? kind !== 'list'
    : ['sprite', 'frames', 'mesh', 'copy', 'text', 'progress', 'button', 'toggle', 'slider'].includes(kind);
  const [width, height] = source.size ?? (isAsLargeAsItsContent ? ['own', 'own'] : full);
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
    safe,
    gone,
  };
}

function lengthOf(length: Length) {
  if (typeof length === 'number') return { share: 0, units: length };
  return length === 'own' ? { share: 0, units: -1 } : { share: parseFloat(length) / 100, units: 0 };
}
