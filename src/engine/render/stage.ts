import { guarded } from '../game/guarded.ts';
import type { SceneNode } from '../nodes/node.ts';
import type { RenderTargetNode } from '../nodes/render-target.ts';
import type { Matrix2D } from '../nodes/values.ts';
import { FrameStatistic } from '../statistics/frame-statistic.ts';
import { Looks } from './looks.ts';
import { Quads } from './quads.ts';
import { isSameState, plainState, type RenderState } from './render-states.ts';
import { PLAIN } from './shaders.ts';
import { RECORD, Table } from './table.ts';
import { isRare, type Texture, UNITS } from './texture.ts';

/** Quads that one call draws. */
export interface Run {
  /** Which node didn't fit into the run before, and why. Only told while somebody measures passes. */
  readonly interruptedBy?: string | undefined;
  /** In the list of indices. */
  readonly from: number;
  to: number;
  /** By unit. */
  readonly textures: (Texture | undefined)[];
  readonly state: RenderState;
  /** Its state or one of its textures is beyond the fast way to draw. */
  isRare: boolean;
}

/** What is drawn into the texture of a node, or without one on the screen. */
export interface Pass {
  readonly target: RenderTargetNode | undefined;
  readonly runs: readonly Run[];
}

/** Numbers of a node in `boxes`. */
export const BOX = 15;
export const PLACE_X = 0;
export const PLACE_Y = 1;
export const PLACE_SCALE = 2;
export const WIDTH = 3;
export const HEIGHT = 4;
export const PIVOT_X = 5;
export const PIVOT_Y = 6;
export const SCALE_X = 7;
export const SCALE_Y = 8;
export const ANGLE = 9;
export const SKEW_X = 10;
export const SKEW_Y = 11;
export const ALPHA = 12;
/** Units by which the pivot lies beside its share of the box. */
export const ORIGIN_X = 13;
export const ORIGIN_Y = 14;

/** Marks the look of nodes whose corner lies on a whole pixel. */
export const SHARP = 1 << 16;

/** The slot in which the screen lies, and the one that nodes get when they are gone: whoever still moves them moves nothing. */
const SCREEN = 0;
export const NOBODY = 1;

/**
 * Where all nodes of a game stand, in flat lists, so that a frame costs what moves in it and not what is there.
 *
 * A node has a slot for life. The order in which nodes are drawn is another list, written anew when nodes come, go or
 * show: all that lies in a node stands behind it in one run. Whatever moves marks its row, and `settle` works out these
 * runs only. Rectangles know the slot of their node, so the graphics card moves them.
 */
export class Stage {
  /** By slot: how the node is turned and scaled on the screen (a, b, c, d), where its corner is, colour and look. */
  readonly world = new Table();
  readonly quads = new Quads();
  readonly looks = new Looks();
  readonly frameStatistic = new FrameStatistic();
  readonly tables = [this.world, this.quads.table, this.looks.table];
  /** By slot, four pairs: x and y, what place and pivot add to them, and how the box is turned and scaled. */
  spots = new Float64Array(0);
  /** By slot: what the last three pairs are made of. */
  boxes = new Float64Array(0);
  /** By slot: 1 when they have to be made again. */
  bent = new Uint8Array(0);
  colors = new Int32Array(0);
  /** By slot: the slot of the parent. */
  above = new Int32Array(0);
  readonly #free: number[] = [];
  #slots = 2;

  /** By row: 1 when the node has moved. Row 0 belongs to all that isn't drawn. */
  moved = new Uint8Array(1);
  #order = new Int32Array(0);
  #ends = new Int32Array(0);
  #rows = 1;

  indices = new Uint32Array(0);
  #indices = 0;
  runs: Run[] = [];
  /** The same runs in the order in which they are drawn: a texture before those who show it, the screen last. */
  passes: Pass[] = [];
  #run: Run = { from: 0, to: 0, textures: [], state: plainState, isRare: false };
  /** Those that the pass has met so far. */
  #targets: RenderTargetNode[] = [];
  /** Targets whose children don't move with them. */
  #windows: RenderTargetNode[] = [];
  /** Those that cover what is added now. */
  readonly #masks: Texture[] = [];
  /** Textures that have their unit until the list is written anew. */
  readonly #seated = new Set<Texture>();
  /** By unit, how far the list had got when something was last read there. */
  readonly #readAt = new Int32Array(UNITS);
  /** Nodes that move with another one than their parent. */
  readonly followers = new Set<SceneNode>();
  /** Those that are shown: first the ones that depend on no other, then the ones that depend on these. */
  #followers: SceneNode[][] = [];
  isStale = true;
  /** Counts how often the graphics card has lost everything. */
  card = 0;
  /** The list of what is drawn has been written anew. */
  isNew = false;
  /** For developers, as `tessaron.game.stage.debugWireFrame`: shows where something is drawn, the brighter the more often. */
  debugWireFrame = false;
  #unpainted: SceneNode[] = [];

  constructor() {
    this.#grow(2);
    this.world.floats.set([1, 0, 0, 1], SCREEN);
    this.world.ints[SCREEN + 6] = -1;
  }

  take(): number {
    const slot = this.#free.pop() ?? this.#slots++;
    if (slot >= this.above.length) this.#grow(slot + 1);
    const { spots, boxes } = this;
    spots[slot * 8] = spots[slot * 8 + 1] = 0;
    const box = slot * BOX;
    boxes[box + PLACE_X] = boxes[box + PLACE_Y] = boxes[box + WIDTH] = boxes[box + HEIGHT] = 0;
    boxes[box + ANGLE] = boxes[box + SKEW_X] = boxes[box + SKEW_Y] = boxes[box + ORIGIN_X] = boxes[box + ORIGIN_Y] = 0;
    boxes[box + PIVOT_X] = boxes[box + PIVOT_Y] = 0.5;
    boxes[box + PLACE_SCALE] = boxes[box + SCALE_X] = boxes[box + SCALE_Y] = boxes[box + ALPHA] = 1;
    this.bent[slot] = 1;
    this.colors[slot] = -1;
    return slot;
  }
  give(node: SceneNode): void {
    this.#free.push(node.slot);
    this.quads.give(node);
    node.row = 0;
    node.isUnpainted = false;
  }

  #grow(slots: number): void {
    this.world.grow(slots);
    const { length } = this.world;
    this.spots = copied(this.spots, new Float64Array(length * 8));
    this.boxes = copied(this.boxes, new Float64Array(length * BOX));
    this.bent = copied(this.bent, new Uint8Array(length));
    this.colors = copied(this.colors, new Int32Array(length));
    this.above = copied(this.above, new Int32Array(length));
    this.moved = copied(this.moved, new Uint8Array(length + 1));
    this.#order = copied(this.#order, new Int32Array(length + 1));
    this.#ends = copied(this.#ends, new Int32Array(length + 1));
  }

  /** The node wants to paint before the next frame that shows it. */
  repaint(node: SceneNode): void {
    this.#unpainted.push(node);
  }

  /** Brings everything up to date. */
  settle(root: SceneNode): void {
    for (let node; (node = this.#unpainted.pop());) if (node.isUnpainted) this.#paint(node);
    if (this.isStale || this.quads.isNew || this.looks.isOutdated) this.#arrange(root);
    for (const target of this.#windows) this.#lookThrough(target);
    if (this.followers.size > 0) this.#lead();
    this.#move();
    this.looks.settle(this.world);
  }

  #lookThrough(target: RenderTargetNode): void {
    if (!this.moved[target.row]) return;
    target.outside();
    for (const { row } of target.children) this.moved[row] = 1;
  }

  /** Whom a node follows may come later in the rows, so all others are worked out before it. */
  #lead(): void {
    if (!this.moved.subarray(1, this.#rows).includes(1)) return;
    this.#followers.forEach((nodes) => {
      this.#move();
      for (const node of nodes) {
        this.moved[node.row] = 1;
        node.inherit?.();
      }
    });
  }
  #rankFollowers(): void {
    const { followers } = this;
    const ranks = new Map<SceneNode, number>();
    const rankOf = (node: SceneNode): number => {
      const known = ranks.get(node);
      if (known !== undefined) return known;
      ranks.set(node, 0); // in a faulty file, it may depend on itself
      const rank = Math.max(0, ...node.leaders.map((leader) => (leader ? rankOf(leader) + Number(followers.has(leader)) : 0)));
      ranks.set(node, rank);
      return rank;
    };
    this.#followers = [];
    for (const node of followers) if (node.row > 0) (this.#followers[rankOf(node)] ??= []).push(node);
  }

  #paint(node: SceneNode): void {
    node.isUnpainted = false;
    this.quads.begin(node);
    guarded(paintOn, node);
    this.quads.done();
  }

  #arrange(root: SceneNode): void {
    this.isStale = false;
    this.isNew = true;
    this.#rows = 1;
    this.#indices = 0;
    this.runs = [];
    this.passes = [];
    this.#windows = [];
    this.looks.clear();
    this.#seated.clear();
    this.#readAt.fill(-1);
    this.#pass([root]);
    this.#run.to = this.#indices;
    this.quads.runs = this.runs;
    this.quads.isNew = false;
    this.moved.fill(1, 1, this.#rows);
    this.#rankFollowers();
  }

  /** The node that is being drawn, while somebody wants to know. */
  #drawn: SceneNode | undefined;

  #pass(nodes: readonly SceneNode[], target?: RenderTargetNode): void {
    const first = this.runs.length;
    const targets: RenderTargetNode[] = (this.#targets = []);
    const outside = target?.outside();
    if (outside) this.#windows.push(target!);
    for (const node of nodes) if (!node.inherit) this.above[node.slot] = outside ?? SCREEN; // a texture is a screen of its own
    this.#begin(plainState);
    this.#addAll(nodes, 0);
    this.#run.to = this.#indices;
    const runs = this.runs.slice(first).filter(({ from, to }) => to > from);
    for (const inner of targets) for (const [content, into] of inner.passes()) this.#pass(content, into);
    this.passes.push({ target, runs });
  }

  #addAll(nodes: readonly SceneNode[], look: number): void {
    for (let i = 0; i < nodes.length; i++) {
      const node = nodes[i]!;
      if (node.visible && !node.hidden && !node.isGone) this.#add(node, look);
      else if (node.row > 0) unlist(node);
    }
  }

  #add(node: SceneNode, outer: number): void {
    const row = this.#rows++;
    const { finish } = node;
    const look = finish ? this.looks.within(outer, node, finish) : outer;
    const mask = finish && this.looks.maskOf(look);
    node.row = row;
    this.#order[row] = node.slot;
    this.world.ints[node.slot * RECORD + 7] = look | (node.sharp ? SHARP : 0);
    if (node.isUnpainted) this.#paint(node);
    this.#drawn = this.frameStatistic.passes && node;
    if (finish?.flushes) this.#begin(this.#run.state, 'it is to be drawn at once');
    if (mask) this.#masks.push(mask);
    if (node.quads > 0) this.#draw(node.quad, node.quad + node.quads, look === 0 ? plainState : this.looks.stateOf(look));
    if (node.isTarget()) this.#addTarget(node);
    else if (node.children.length > 0) this.#addAll(node.children, look);
    if (mask) this.#masks.pop();
    this.#ends[row] = this.#rows;
  }

  #addTarget(target: RenderTargetNode): void {
    if (target.isFinished) for (const [content] of target.passes()) content.filter(isListed).forEach(unlist);
    else this.#targets.push(target);
  }

  #draw(from: number, to: number, state: RenderState): void {
    if (state !== this.#run.state && !isSameState(state, this.#run.state)) this.#begin(state, 'another render state');
    if (this.#indices + (to - from) * 6 > this.indices.length)
      this.indices = copied(this.indices, new Uint32Array(this.indices.length * 1.3 + (to - from) * 6 + 600));
    const { indices, quads } = this;
    const { textures, drawnIn } = quads;
    const readAt = this.#readAt;
    for (let depth = 0; depth < this.#masks.length; depth++) this.#use(this.#masks[depth]!, UNITS + depth);
    const { ints } = quads.table;
    let at = this.#indices;
    let last: Texture | undefined;
    let unit = 0;
    let run = this.runs.length - 1;
    for (let quad = from; quad < to; quad++) {
      const texture = textures[quad];
      if (texture && texture !== last) {
        if (this.#run.textures[texture.unit] !== texture) {
          this.#indices = at;
          this.#seat(texture);
          this.#use(texture, texture.unit);
          run = this.runs.length - 1;
        }
        last = texture;
        unit = texture.unit;
        readAt[unit] = at;
      }
      if (texture && ((ints[quad * RECORD + 6]! >> 24) & PLAIN) !== unit) quads.readFrom(quad, unit);
      drawnIn[quad] = run;
      const corner = quad * 4;
      indices[at++] = corner;
      indices[at++] = corner + 1;
      indices[at++] = corner + 2;
      indices[at++] = corner + 2;
      indices[at++] = corner + 1;
      indices[at++] = corner + 3;
    }
    this.#indices = at;
  }

  /** A texture that comes for the first time gets the unit that has been idle for longest, and best of all the one that it had. */
  #seat(texture: Texture): void {
    if (this.#seated.has(texture)) return;
    this.#seated.add(texture);
    const readAt = this.#readAt;
    let best = texture.unit;
    for (let unit = 0; unit < UNITS; unit++) if (readAt[unit]! < readAt[best]!) best = unit;
    texture.unit = best;
  }

  /** What follows can read this texture. Where its unit is taken, a new run begins. */
  #use(texture: Texture, unit: number): void {
    const known = this.#run.textures[unit];
    if (known === texture) return;
    if (known) {
      this.#begin(this.#run.state, 'its texture has a unit that is taken');
      this.#masks.forEach((mask, depth) => (this.#run.textures[UNITS + depth] = mask));
    }
    this.#run.textures[unit] = texture;
    if (isRare(texture)) this.#run.isRare = true;
  }

  #begin(state: RenderState, why?: string): void {
    this.#run.to = this.#indices;
    const interruptedBy = this.#drawn && why && `${this.#drawn.id || this.#drawn.constructor.name}: ${why}`;
    this.runs.push((this.#run = { from: this.#indices, to: 0, textures: [], state, isRare: state.isRare, interruptedBy }));
  }

  #move(): void {
    const { moved, above, spots, bent, colors } = this;
    const order = this.#order;
    const ends = this.#ends;
    const rows = this.#rows;
    const { ints, floats, changed } = this.world;
    moved[0] = 0;
    for (let row = moved.indexOf(1); row > 0 && row < rows;) {
      for (const end = ends[row]!; row < end; row++) {
        moved[row] = 0;
        const slot = order[row]!;
        if (bent[slot]) this.#bend(slot);
        const at = slot * 8;
        const up = above[slot]! * 8;
        const a = floats[up]!;
        const b = floats[up + 1]!;
        const c = floats[up + 2]!;
        const d = floats[up + 3]!;
        const x = spots[at]! + spots[at + 2]!;
        const y = spots[at + 1]! + spots[at + 3]!;
        const ownA = spots[at + 4]!;
        const ownB = spots[at + 5]!;
        const ownC = spots[at + 6]!;
        const ownD = spots[at + 7]!;
        floats[at] = a * ownA + c * ownB;
        floats[at + 1] = b * ownA + d * ownB;
        floats[at + 2] = a * ownC + c * ownD;
        floats[at + 3] = b * ownC + d * ownD;
        floats[at + 4] = a * x + c * y + floats[up + 4]!;
        floats[at + 5] = b * x + d * y + floats[up + 5]!;
        ints[at + 6] = mix(ints[up + 6]!, colors[slot]!);
        changed[slot >> 7] = 1;
      }
      if (!moved[row]) row = moved.indexOf(1, row);
    }
  }

  /** A box has changed. */
  bend({ slot, row }: SceneNode): void {
    this.bent[slot] = 1;
    this.moved[row] = 1;
  }

  /** From a node's units to its parent's. */
  transformOf(slot: number): Matrix2D {
    if (this.bent[slot]) this.#bend(slot);
    const { spots } = this;
    const at = slot * 8;
    const [x, y] = [spots[at]! + spots[at + 2]!, spots[at + 1]! + spots[at + 3]!];
    return { a: spots[at + 4]!, b: spots[at + 5]!, c: spots[at + 6]!, d: spots[at + 7]!, x, y };
  }

  /** Works out how a box is turned and scaled, and where this puts its corner. */
  #bend(slot: number): void {
    const { boxes, spots } = this;
    this.bent[slot] = 0;
    const box = slot * BOX;
    const width = boxes[box + SCALE_X]! * boxes[box + PLACE_SCALE]!;
    const height = boxes[box + SCALE_Y]! * boxes[box + PLACE_SCALE]!;
    const angle = boxes[box + ANGLE]!;
    const across = (angle + boxes[box + SKEW_Y]!) * degree;
    const down = (angle - boxes[box + SKEW_X]!) * degree;
    const isSkewed = across !== down;
    const cos = across === 0 ? 1 : Math.cos(across);
    const sin = across === 0 ? 0 : Math.sin(across);
    const a = cos * width;
    const b = sin * width;
    const c = -(isSkewed ? Math.sin(down) : sin) * height;
    const d = (isSkewed ? Math.cos(down) : cos) * height;
    const left = boxes[box + PIVOT_X]! * boxes[box + WIDTH]! + boxes[box + ORIGIN_X]!;
    const top = boxes[box + PIVOT_Y]! * boxes[box + HEIGHT]! + boxes[box + ORIGIN_Y]!;
    const at = slot * 8;
    spots[at + 2] = boxes[box + PLACE_X]! - a * left - c * top;
    spots[at + 3] = boxes[box + PLACE_Y]! - b * left - d * top;
    spots[at + 4] = a;
    spots[at + 5] = b;
    spots[at + 6] = c;
    spots[at + 7] = d;
  }
}

const degree = Math.PI / 180;

/** What isn't shown may move and change as it likes: it costs no frame. */
function unlist(node: SceneNode): void {
  node.row = 0;
  node.children.forEach(unlist);
}

const isListed = ({ row }: SceneNode) => row > 0;

/** Paints a node with the brush of its stage. */
const paintOn = (node: SceneNode) => node.paint!(node.game.stage.quads);

/** Multiplies two colours. */
export function mix(one: number, other: number): number {
  if (one === -1) return other;
  if (other === -1) return one;
  const red = ((one & 255) * (other & 255)) / 255;
  const green = (((one >> 8) & 255) * ((other >> 8) & 255)) / 255;
  const blue = (((one >> 16) & 255) * ((other >> 16) & 255)) / 255;
  const alpha = ((one >>> 24) * (other >>> 24)) / 255;
  return (red + 0.5) | ((green + 0.5) << 8) | ((blue + 0.5) << 16) | ((alpha + 0.5) << 24);
}

const copied = <A extends { set(from: ArrayLike<number>): void }>(from: ArrayLike<number>, to: A): A => {
  to.set(from);
  return to;
};
