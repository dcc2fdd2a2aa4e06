import { clamp } from '../../runtime/numbers.ts';
import { solid } from '../input/touch.ts';
import type { Finish } from '../render/looks.ts';
import { cullModes, textureFunctions } from '../render/render-states.ts';
import { type NodeClass, SceneNode } from './node.ts';
import { type Color, rgba, type Value, type Values, type ValueType } from './values.ts';

/** A property of a class of nodes, as scene files, their animations and scripts know it by name. */
export interface PropertyHolder<N = SceneNode, V = Value> {
  readonly type: ValueType;
  /** What its numbers stand for. */
  readonly words?: readonly unknown[];
  /** It names a picture, sound or video, whose package a scene needs. */
  readonly isAsset?: boolean;
  /** Scene files may give the key of a text. */
  readonly isTranslated?: boolean;
  /** A new node gets its properties in the order of this number, which is 0 unless said. */
  readonly turn?: number;
  get(node: N): V;
  set(node: N, value: V): void;
}
export type MethodHolder<N = SceneNode> = (node: N, ...parameters: readonly Value[]) => void;

type Member<N, V> = { [K in keyof N]: N[K] extends V ? K : never }[keyof N];
/** The type and a member of the node, or a getter and a setter. */
type Row<N> = {
  [T in ValueType]: readonly [type: T, member: Member<N, Values[T]>] | ({ readonly type: T } & PropertyHolder<N, Values[T]>);
}[ValueType];
export type Rows<N> = Readonly<Record<string, Row<N>>>;

/** By class: what it has of its own, and with all that it inherits. */
class Registry<H> {
  readonly #own = new Map<unknown, ReadonlyMap<string, H>>();
  readonly #all = new Map<unknown, ReadonlyMap<string, H>>();

  add(kind: unknown, holders: readonly (readonly [string, H])[]): void {
    this.#own.set(kind, new Map([...(this.#own.get(kind) ?? []), ...holders]));
    this.#all.clear();
  }
  of(kind: unknown): ReadonlyMap<string, H> {
    let all = this.#all.get(kind);
    if (!all) this.#all.set(kind, (all = new Map([...(kind ? this.of(Object.getPrototypeOf(kind)) : []), ...(this.#own.get(kind) ?? [])])));
    return all;
  }
}
const properties = new Registry<PropertyHolder>();
const methods = new Registry<MethodHolder>();

/** Stands below a class of nodes. Its heirs have these too, unless they register the same name. `changed` follows every write. */
export function registerProperties<N extends SceneNode>(kind: NodeClass<N>, rows: Rows<NoInfer<N>>, changed?: (node: N) => void): void {
  const holderOf = (row: Row<N>): PropertyHolder<N, any> => {
    const holder: PropertyHolder<N, any> =
      'type' in row ? row : { type: row[0], get: (node) => node[row[1]], set: (node, value) => void (node[row[1]] = value) };
    return changed ? { ...holder, set: (node, value) => (holder.set(node, value), changed(node)) } : holder;
  };
  properties.add(
    kind,
    Object.entries(rows).map(([name, row]) => [name, holderOf(row) as PropertyHolder]),
  );
}
export function registerMethods<N extends SceneNode>(kind: NodeClass<N>, rows: Readonly<Record<string, MethodHolder<N>>>): void {
  methods.add(kind, Object.entries(rows as Record<string, MethodHolder>));
}

export const getPropertyMap = (kind: NodeClass): ReadonlyMap<string, PropertyHolder> => properties.of(kind);
export const getMethodMap = (kind: NodeClass): ReadonlyMap<string, MethodHolder> => methods.of(kind);

/** `getPropertyHolder(node, 'PositionX')?.set(node, 40)`. Nothing for a name that this kind of node doesn't have. */
export const getPropertyHolder = (node: SceneNode, name: string): PropertyHolder | undefined => properties.of(node.constructor).get(name);
export const getMethodHolder = (node: SceneNode, name: string): MethodHolder | undefined => methods.of(node.constructor).get(name);

/** A value that is one of some words. Files and scripts give its place among them; any other number means the first. */
export const oneWordOf = <N, W>(words: readonly W[], get: (node: N) => unknown, set: (node: N, word: W) => void) => ({
  type: 'INT' as const,
  words,
  get: (node: N) => Math.max(0, words.indexOf(get(node) as W)),
  set: (node: N, index: number) => set(node, words[index] ?? words[0]!),
});
export const choice = <N, K extends keyof N>(member: K, words: readonly N[K][]) =>
  oneWordOf(
    words,
    (node: N) => node[member],
    (node, word) => void (node[member] = word),
  );
/** The same for a word of the node's finish. */
export const finishChoice = <K extends keyof Finish>(member: K, words: readonly Finish[K][]) =>
  oneWordOf(
    words,
    ({ finish }: SceneNode) => finish?.[member],
    (node, word) => node.refine({ [member]: word }),
  );

/** Left or top, the middle, right or bottom. */
export const alignments = [0, 0.5, 1] as const;

/** A name, for which `show` looks something up in the node's assets. */
export function assetName<N extends SceneNode>(show: (node: N, name: string) => unknown) {
  const member = Symbol('name');
  type Named = N & { [member]?: string };
  return {
    type: 'STRING' as const,
    isAsset: true,
    get: (node: N) => (node as Named)[member] ?? '',
    set(node: N, name: string) {
      (node as Named)[member] = name;
      show(node, name);
    },
  };
}

const numeric = new Set<ValueType>(['BOOL', 'INT', 'FLOAT']);
/** A value of a file as a property takes it. Numbers and flags stand for each other, and so do both kinds of colours. */
export function convert(value: Value, type: ValueType, { type: wanted }: PropertyHolder, name: string): Value {
  if (type === wanted) return value;
  if (numeric.has(type) && numeric.has(wanted))
    return wanted === 'BOOL' ? Boolean(value) : wanted === 'INT' ? Math.trunc(Number(value)) : Number(value);
  if (type === 'COLOR' && wanted === 'COLORF') {
    const part = (shift: number) => (((value as Color) >>> shift) & 255) / 255;
    return { r: part(0), g: part(8), b: part(16), a: part(24) };
  }
  if (type !== 'COLORF' || wanted !== 'COLOR') throw new Error(`"${name}" is given as ${type}, but should be ${wanted}.`);
  const { r, g, b, a } = value as Values['COLORF'];
  return rgba(byte(r * 255), byte(g * 255), byte(b * 255), byte(a * 255));
}

/** A member that is a record. Whoever sets or gets it keeps a copy of their own. */
export const copied = <N, T extends 'VECTOR_2D' | 'VECTOR_3D' | 'SIZE' | 'RECTANGLE'>(type: T, member: Member<N, Values[T]>) => ({
  type,
  get: (node: N) => ({ ...(node[member] as Values[T]) }),
  set: (node: N, value: Values[T]) => void ((node[member] as Values[T]) = { ...value }),
});

/** Two members as one vector. */
export const pair = <N>(x: Member<N, number>, y: Member<N, number>) => ({
  type: 'VECTOR_2D' as const,
  get: (node: N) => ({ x: node[x] as number, y: node[y] as number }),
  set(node: N, value: Values['VECTOR_2D']) {
    (node[x] as number) = value.x;
    (node[y] as number) = value.y;
  },
});

/** A channel of a colour. */
export const byte = (value: number) => clamp(Math.trunc(value), 0, 255);
const channel = (shift: number): Row<SceneNode> => ({
  type: 'FLOAT',
  get: ({ color }) => (color >>> shift) & 255,
  set: (node, value) => void (node.color = (node.color & ~(255 << shift)) | (byte(value) << shift)),
});

const pointerTypes = [undefined, 'default', 'pointer', 'text', 'grab', 'none'] as const;

registerProperties(SceneNode, {
  Id: ['STRING', 'id'],
  Visible: ['BOOL', 'visible'],
  DrawOrder: ['INT', 'order'],
  Active: ['BOOL', 'active'],
  Hidden: ['BOOL', 'hidden'],
  Tags: { type: 'STRING', get: ({ tags = [] }) => tags.join(), set: (node, tags) => void (node.tags = tags.match(/[^\s,]+/g) ?? []) },
  TimeScale: ['FLOAT', 'timeScale'],

  Position: pair('x', 'y'),
  PositionX: ['FLOAT', 'x'],
  PositionY: ['FLOAT', 'y'],
  Scale: pair('scaleX', 'scaleY'),
  ScaleX: ['FLOAT', 'scaleX'],
  ScaleY: ['FLOAT', 'scaleY'],
  Skew: pair('skewX', 'skewY'),
  SkewX: ['FLOAT', 'skewX'],
  SkewY: ['FLOAT', 'skewY'],
  Angle: ['FLOAT', 'angle'],
  Origin: ['VECTOR_2D', 'origin'],
  Pivot: pair('pivotX', 'pivotY'),
  Bounds: ['RECTANGLE', 'boundingRect'],
  Size: ['SIZE', 'boxSize'],

  Color: {
    type: 'COLOR',
    get: ({ color }) => color,
    set(node, color) {
      node.color = color;
      node.alpha = (color >>> 24) / 255;
    },
  },
  ColorR: channel(0),
  ColorG: channel(8),
  ColorB: channel(16),
  ColorA: { type: 'FLOAT', get: ({ color }) => color >>> 24, set: (node, value) => void (node.alpha = byte(value) / 255) },
  Brightness: ['FLOAT', 'brightness'],
  Contrast: ['FLOAT', 'contrast'],
  Saturation: ['FLOAT', 'saturation'],
  Hue: ['FLOAT', 'hue'],
  ColorOffset: {
    type: 'COLOR',
    get: ({ effect }) => rgba(...((effect?.add ?? [0, 0, 0]).map((part) => byte(part * 255 + 0.5)) as [number, number, number])),
    set(node, color) {
      const part = (shift: number) => ((color >> shift) & 255) / 255;
      node.effect = { ...node.effect, add: [part(0), part(8), part(16)] };
    },
  },
  TextureFunction: finishChoice('textureFunction', textureFunctions),
  CullMode: finishChoice('cullMode', cullModes),
  ScissorEnable: ['BOOL', 'clip'],
  Scissor: {
    type: 'RECTANGLE',
    get: (node) => ({ ...(node.finish?.scissor ?? { x: 0, y: 0, ...node.boxSize }) }),
    set: (node, scissor) => node.refine({ scissor: { ...scissor } }),
  },

  TouchArea: {
    type: 'RECTANGLE',
    get: ({ touchableArea }) => touchableArea ?? { x: 0, y: 0, width: 0, height: 0 },
    set(node, area) {
      node.touchableArea = { ...area };
      node.touch ??= solid;
    },
  },
  Touchable: ['BOOL', 'enabled'],
  AcceptTouch: {
    type: 'BOOL',
    get: ({ acceptTouch = true }) => acceptTouch,
    set(node, accepts) {
      node.acceptTouch = accepts;
      if (accepts) node.touch ??= solid; // a shade keeps touches from what lies behind it, though no code listens to it
    },
  },
  HoverPointerType: choice('hoverPointerType', pointerTypes),
  NormalPointerType: choice('normalPointerType', pointerTypes),
});
registerMethods(SceneNode, { RaiseEvent: (node, event) => node.raise(String(event)) });
