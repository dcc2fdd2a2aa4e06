import { sum } from '../../runtime/numbers.ts';
import type { Game } from '../game/game.ts';
import { type Layout, SceneNode } from '../nodes/node.ts';

/** To the right, and down. */
type Pair<T = number> = readonly [x: T, y: T];

/**
 * A share of the parent's box, and units on top. With units of -1 it is as long as what the node shows or holds, and with -40
 * also, but no longer than 40.
 */
export interface Length {
  readonly share: number;
  readonly units: number;
}
const isOwn = ({ units }: Length) => units < 0;
const longest = ({ units }: Length) => (units < -1 ? -units : Infinity);

/** How a node stands in its parent's box. Authors write it as the `Place` of `scenes/source.ts`. */
export interface Place {
  /** 0 is left or top, 0.5 the middle, 1 right or bottom. */
  readonly at: Pair;
  readonly offset: Pair;
  readonly size: Pair<Length>;
  readonly margin: readonly [left: number, top: number, right: number, bottom: number];
  /** One of `safeties`. */
  readonly safe: number;
  /** 0 for no limit. */
  readonly fit: number;
  readonly cover: boolean;
  readonly scale: number;
  /** Not there on this shape of screen, whatever states and code say. */
  readonly gone: boolean;
  /** The axis along which the children follow each other, or -1. */
  readonly flow: number;
  readonly columns: number;
  readonly gap: number;
  readonly minSize: Pair;
  /** Never smaller than what it shows or holds. */
  readonly minimumFromPref: boolean;
  /** A text without letters takes no room, and no gap. */
  readonly collapseEmptyText: boolean;
}

/**
 * How a node keeps out of the notch and the home bar: not at all, wholly, above and below, to the left and right, or to the left. Grounds within
 * `bars` run on `beneath` the home bar.
 */
export const safeties = [false, true, 'bars', 'sides', 'left', 'beneath'] as const;
/** Units that the lower bar of a screen leaves free at its edge anyway. */
const belowBar = 16;

/** The shapes of screens on which a node can stand differently. */
type Shape = 'wide' | 'narrow' | 'upright';

export interface Insets {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/**
 * Makes a node a screen of its own, such as one that lies on its side: what is in it asks this box for its shape.
 * Whoever places the node calls `layOut` for it.
 */
export class Stage implements Layout {
  constructor(readonly safeArea?: Insets) {}
  contentResized(): void {}
}

/** Places one node of a scene. It keeps nothing of the node, so all scenes of the same file share it. */
export class Placement implements Layout {
  constructor(readonly places: Readonly<Record<Shape, Place>>) {}

  contentResized(node: SceneNode): void {
    if (node.parent) later(node);
  }
  childLeft(node: SceneNode): void {
    const closesGap = ({ flow, size }: Place) => flow >= 0 || size.some(isOwn);
    if (Object.values(this.places).some(closesGap)) this.contentResized(node);
  }
}

/** How a node would stand with another place on one shape of screen, or on `all`. */
export function changedPlace({ layout }: SceneNode, shape: Shape | 'all', change: Partial<Place>): Placement {
  const { wide, narrow, upright } = (layout as Placement).places;
  const changed = (place: Place) => ({ ...place, ...change });
  if (shape === 'all') return new Placement({ wide: changed(wide), narrow: changed(narrow), upright: changed(upright) });
  return new Placement({ wide, narrow, upright, [shape]: changed({ wide, narrow, upright }[shape]) });
}
/** Lets a node stand differently there: for code that knows how much it will hold. */
export function changePlace(node: SceneNode, shape: Shape | 'all', change: Partial<Place>): void {
  node.layout = changedPlace(node, shape, change);
  node.layout.contentResized(node);
}

export const whole: Length = { share: 1, units: 0 };
const inFull: Place = {
  at: [0.5, 0.5],
  offset: [0, 0],
  size: [whole, whole],
  margin: [0, 0, 0, 0],
  safe: 0,
  fit: 0,
  cover: false,
  scale: 1,
  gone: false,
  flow: -1,
  columns: 1,
  gap: 0,
  minSize: [0, 0],
  minimumFromPref: false,
  collapseEmptyText: false,
};
/** For nodes made by code: as large as their parent. */
export const fills = new Placement({ wide: inFull, narrow: inFull, upright: inFull });
/** The same, with everything in them shown at this scale. */
export function fillsAt(scale: number): Placement {
  const share = { share: 1 / scale, units: 0 };
  const scaled: Place = { ...inFull, size: [share, share], scale };
  return new Placement({ wide: scaled, narrow: scaled, upright: scaled });
}

export const isEmptyText = (node: SceneNode): boolean => Reflect.get(node, 'text') === '';

const waiting = new WeakMap<Game, Set<SceneNode>>();

/** However often things change in a frame, they are laid out once, before it is drawn. */
function later(node: SceneNode): void {
  const nodes = waiting.get(node.game);
  if (nodes) return void nodes.add(node);
  waiting.set(node.game, new Set([node]));
  node.game.beforeDraw(() => settle(node.game, true));
}

/**
 * Lays out now what waits for the next frame. For code that must know where a node has come to lie. `isDrawing`: a list is about
 * to lay out its changed rows, so what lies in them is left to it.
 */
export function settle(game: Game, isDrawing = false): void {
  const nodes = waiting.get(game) ?? [];
  waiting.delete(game);
  const parts = new Map<SceneNode | Layout, () => void>();
  // One that has meanwhile been placed by hand stays there, and must not count for what lies in it.
  for (const node of nodes) {
    if (!node.parent || !(node.layout instanceof Placement)) continue;
    const [part, layOut, isPlaced] = new Pass(node.parent).around(node);
    // A row that has just come has to be placed itself, and not only what has come into it since.
    if (isPlaced || !parts.has(part)) parts.set(part, layOut);
  }
  const isLaidOut = (node: SceneNode) => parts.has(node) && (isDrawing || !node.layout?.laysOut);
  /** What is laid out around a part reaches it only through nodes that a layout places, and not into lists and the like. */
  const isDone = (part: SceneNode | Layout) => {
    let up = part instanceof SceneNode ? part : undefined;
    while (up?.layout instanceof Placement) if ((up = up.parent) && isLaidOut(up)) return true;
    return false;
  };
  for (const [part, layOut] of parts) if (!isDone(part)) layOut();
}

/** How a node stands on the screen in which it lies. */
export const placeOf = (node: SceneNode): Place | undefined => new Pass(node.parent ?? node).place(node);
/** The room that a node takes in a box of this size, of which only one side may be known; the other is 0 then. */
export const roomOf = (node: SceneNode, width: number, height: number): Pair => new Pass(node.parent ?? node).room(node, [width, height]);

/** The shape and edges of the screen in which a node lies, in a text that changes with them. */
export const screenOf = (node: SceneNode): string => new Pass(node).screen;

/** Lays out all that stands in a node, from the outside in. */
export const layOut = (parent: SceneNode): void => new Pass(parent).inside(parent);

/** Units that stay free at an edge where the phone reports neither notch nor home bar. */
const edge = 24;

/** Lays out a part of the screen. */
class Pass {
  readonly #shape: Shape;
  readonly #safe: Insets;

  constructor(parent: SceneNode) {
    let stage: SceneNode | undefined = parent;
    while (stage && !(stage.layout instanceof Stage)) stage = stage.parent;
    const { width, height } = stage ?? parent.game.screen;
    this.#shape = width < height ? 'upright' : width < 1120 ? 'narrow' : 'wide';
    this.#safe = (stage?.layout as Stage | undefined)?.safeArea ?? parent.game.safeArea;
  }

  get screen(): string {
    const { left, top, right, bottom } = this.#safe;
    return [this.#shape, left, top, right, bottom].join();
  }

  place(node: SceneNode): Place | undefined {
    return node.layout instanceof Placement ? node.layout.places[this.#shape] : undefined;
  }

  /**
   * The part of the screen that changes with a node, and how it is laid out: whatever stands in a line with the node, or
   * is as large as what it holds. `isPlaced`: the part itself, too, and not only what stands in it.
   */
  around(node: SceneNode): [part: SceneNode | Layout, layOut: () => void, isPlaced: boolean] {
    const parent = node.parent!;
    const { layout } = parent;
    if (layout && !(layout instanceof Placement) && !(layout instanceof Stage))
      return [layout.laysOut ? parent : layout, () => layout.contentResized(parent), true];
    const place = this.place(parent);
    if (place && (place.size.some(isOwn) || place.minimumFromPref) && parent.parent) return this.around(parent);
    if (place && place.flow >= 0) return [parent, () => this.inside(parent), false];
    return [node, () => this.#stand(node, [0, 0], [parent.width, parent.height]), true];
  }

  inside(parent: SceneNode): void {
    const place = this.place(parent);
    const box: Pair = [parent.width, parent.height];
    if (place && place.flow >= 0) this.#line(parent, place, box);
    else for (const child of parent.children) this.#stand(child, [0, 0], box);
    parent.laidOut?.();
  }

  /** Places a node in a cell of its parent. Along a line, a node with a share gets its whole cell. */
  #stand(node: SceneNode, start: Pair, cell: Pair, along = -1): void {
    const place = this.place(node);
    if (!place) return;
    const [left, top, right, bottom] = this.#margin(place);
    const area: Pair = [cell[0] - left - right, cell[1] - top - bottom];
    const [width, height] = this.#size(node, place, area, along);
    const share = [area[0] / (width || 1), area[1] / (height || 1)] as const;
    const fit = place.cover ? Math.max(...share) : place.fit ? Math.min(1, share[0] * place.fit, share[1] * place.fit) : 1;
    const scale = place.gone ? 0 : place.scale * fit;
    node.place(
      start[0] + left + place.offset[0] + place.at[0] * (area[0] - width * scale) + node.pivotX * width * scale,
      start[1] + top + place.offset[1] + place.at[1] * (area[1] - height * scale) + node.pivotY * height * scale,
      width,
      height,
      scale,
    );
    this.inside(node);
  }

  #margin({ margin, safe }: Place): Place['margin'] {
    if (!safe) return margin;
    const { left, top, right, bottom } = this.#safe;
    if (safeties[safe] === 'bars') return [margin[0], margin[1] + top, margin[2], margin[3] + Math.max(0, bottom - belowBar)];
    if (safeties[safe] === 'beneath') return [margin[0], margin[1], margin[2], margin[3] - Math.max(0, bottom - belowBar)];
    if (safeties[safe] === 'left') return [margin[0] + (left || edge), margin[1], margin[2], margin[3]];
    if (safeties[safe] === 'sides') return [margin[0] + (left || edge), margin[1], margin[2] + (right || edge), margin[3]];
    return [margin[0] + (left || edge), margin[1] + (top || edge), margin[2] + (right || edge), margin[3] + (bottom || edge)];
  }

  #size(node: SceneNode, { size: [width, height], minSize, minimumFromPref }: Place, area: Pair, along = -1): Pair {
    const x = isOwn(width) ? undefined : lengthIn(width, area[0], along === 0);
    const y = isOwn(height) ? undefined : lengthIn(height, area[1], along === 1);
    if (x !== undefined && y !== undefined && !minimumFromPref) return [Math.max(x, minSize[0]), Math.max(y, minSize[1])];
    let own = this.#content(node, (!minimumFromPref && x && Math.max(x, minSize[0])) || Infinity);
    // Its width is known only now, and with it how many lines the sentences take that are as wide.
    if (x === undefined && y === undefined && minSize[0] > 0 && this.#isWidthNeeded(node))
      own = [own[0], this.#content(node, Math.max(own[0], minSize[0]))[1]];
    const content: Pair = [Math.min(own[0], longest(width)), Math.min(own[1], longest(height))];
    const least = minimumFromPref ? content : minSize;
    return [Math.max(x ?? content[0], least[0], minSize[0]), Math.max(y ?? content[1], least[1], minSize[1])];
  }

  /** The size of what a node shows or holds, in a box that wide. What wants a share of the box counts with its units only. */
  #content(node: SceneNode, width: number): Pair {
    const content = node.measure?.(width);
    if (content) return [content.width, content.height];
    const area: Pair = [width === Infinity ? 0 : width, 0];
    const rooms = this.#followers(node).map((child) => this.room(child, area));
    const { flow, columns, gap } = this.place(node) ?? inFull;
    if (flow < 0) return [most(rooms, 0), most(rooms, 1)];
    const lines = chunks(rooms, columns);
    const along = sum(lines.map((line) => most(line, flow) + gap)) - gap;
    const across = columns * (most(rooms, 1 - flow) + gap) - gap;
    return flow === 0 ? [along, across] : [across, along];
  }

  /** Whether the height of what a node shows or holds may change with the width of its box. */
  #isWidthNeeded(node: SceneNode): boolean {
    return node.measure !== undefined || this.#followers(node).some((child) => this.place(child)!.size[0].share > 0);
  }

  #followers({ children }: SceneNode): SceneNode[] {
    return children.filter((child) => {
      const place = child.visible && !child.hidden && this.place(child);
      return place && !place.gone && !(place.collapseEmptyText && isEmptyText(child));
    });
  }

  room(node: SceneNode, area: Pair): Pair {
    const place = this.place(node) ?? inFull;
    const [left, top, right, bottom] = this.#margin(place);
    const [width, height] = this.#size(node, place, [Math.max(0, area[0] - left - right), Math.max(0, area[1] - top - bottom)]);
    return [width * place.scale + left + right, height * place.scale + top + bottom];
  }

  /**
   * One after the other, `columns` of them side by side. Those with a share take what the others leave over; if nobody
   * does, the group stands in the middle.
   */
  #line(parent: SceneNode, { flow, columns, gap }: Place, box: Pair): void {
    for (const node of parent.children) if (this.place(node)?.gone) this.#stand(node, [0, 0], box);
    const lane = (box[1 - flow]! + gap) / columns - gap;
    const area: Pair = flow === 0 ? [0, lane] : [lane, 0];
    const lines = chunks(this.#followers(parent), columns).map((nodes) => ({
      nodes,
      room: Math.max(...nodes.map((node) => this.room(node, area)[flow]!)),
      share: Math.max(...nodes.map((node) => this.place(node)!.size[flow]!.share)),
    }));
    const left = box[flow]! - sum(lines.map(({ room }) => room + gap)) + gap;
    const shares = sum(lines.map(({ share }) => share));
    let at = Math.max(0, 1 - shares) * (left / 2);
    for (const { nodes, room, share } of lines) {
      const length = room + (Math.max(0, left) * share) / Math.max(1, shares);
      nodes.forEach((node, i) => {
        const beside = i * (lane + gap);
        if (flow === 0) this.#stand(node, [at, beside], [length, lane], flow);
        else this.#stand(node, [beside, at], [lane, length], flow);
      });
      at += length + gap;
    }
  }
}

const lengthIn = ({ share, units }: Length, area: number, whole: boolean) => (whole && share > 0 ? 1 : share) * area + units;
const most = (rooms: readonly Pair[], axis: number) => Math.max(0, ...rooms.map((room) => room[axis]!));
const chunks = <T>(list: readonly T[], length: number) =>
  Array.from({ length: Math.ceil(list.length / length) }, (_, i) => list.slice(i * length, (i + 1) * length));
