import type { Game } from '../game/game.ts';
import { Life } from '../../runtime/life.ts';
import { type Color, type Matrix2D, multiply, type Rectangle, type Vector2D, WHITE } from './values.ts';

type NodeClass<N extends SceneNode> = abstract new (...args: never[]) => N;

/** Whoever places a node in its parent. */
export interface Layout {
  /** The picture or text of the node has got another size. */
  contentResized(node: SceneNode): void;
}

/**
 * A node of a scene: a place on the screen, and others that lie in it. It moves, fades and goes with its parent.
 *
 * Its box is `width` by `height`; children count from the box's top left corner. The pivot, a point of the box, stands
 * at `x`, `y`, counted from the place that a layout has given to the node, or from the parent's corner without one.
 */
export class SceneNode {
  id = '';
  tags = '';
  parent: SceneNode | undefined;
  layout: Layout | undefined;
  #children: SceneNode[] = [];
  #life: Life | undefined;

  constructor(readonly game: Game) {}

  get children(): readonly SceneNode[] {
    return this.#children;
  }

  /** In front of its siblings, or at the given place among them. */
  add(child: SceneNode, index = this.#children.length): void {
    child.remove();
    this.#children.splice(index, 0, child);
    child.parent = this;
  }

  /** Takes the node out of its parent; it can be added again. */
  remove(): void {
    if (!this.parent) return;
    const siblings = this.parent.#children;
    siblings.splice(siblings.indexOf(this), 1);
    this.parent = undefined;
  }

  /** Takes the node out and ends it, all that lies in it and all that `life` owns. */
  dispose(): void {
    this.remove();
    for (const child of [...this.#children]) child.dispose();
    this.#life?.end();
  }

  /** Ends with the node: `node.life.on(signal, …)`, `node.life.own(texture)`. */
  get life(): Life {
    return (this.#life ??= new Life());
  }

  /** The nearest node below with this id: children first, then theirs. A path such as `popup/price` finds `price` below `popup`. */
  find(path: string): SceneNode | undefined {
    return this.findAs(SceneNode, path);
  }
  findAs<N extends SceneNode>(kind: NodeClass<N>, path: string): N | undefined {
    const [id, ...rest] = path.split('/');
    if (rest.length > 0) return this.find(id!)?.findAs(kind, rest.join('/'));
    return this.all(kind).find((node) => node.id === id);
  }
  /** All nodes of this kind below, children first. */
  all<N extends SceneNode>(kind: NodeClass<N>): N[] {
    const found: SceneNode[] = [...this.#children];
    for (const node of found) found.push(...node.#children);
    return found.filter((node): node is N => node instanceof kind);
  }

  // --- where it stands ---
  x = 0;
  y = 0;
  /** Sets both. */
  get scale(): number {
    return this.scaleX;
  }
  set scale(scale: number) {
    this.scaleX = this.scaleY = scale;
  }
  scaleX = 1;
  scaleY = 1;
  /** Clockwise, in degrees. */
  angle = 0;
  skewX = 0;
  skewY = 0;
  /** The point that stands at `x`, `y` and round which the node turns and grows, as a share of its box. */
  pivotX = 0.5;
  pivotY = 0.5;
  width = 0;
  height = 0;

  /** For layouts: where the pivot lies in the parent, how large the node's box is, and how much all of it is scaled. */
  place(x: number, y: number, width: number, height: number, scale = 1): void {
    this.#place = { x, y, scale };
    this.width = width;
    this.height = height;
    this.resized();
  }
  #place = { x: 0, y: 0, scale: 1 };
  /** The box has got another size. */
  protected resized(): void {}

  /** From this node's units to its parent's. */
  #transform(): Matrix2D {
    const [turn, size] = [Math.PI / 180, this.#place.scale];
    const [a, b] = [Math.cos((this.angle + this.skewY) * turn), Math.sin((this.angle + this.skewY) * turn)];
    const [c, d] = [-Math.sin((this.angle - this.skewX) * turn), Math.cos((this.angle - this.skewX) * turn)];
    const [left, top] = [this.pivotX * this.width, this.pivotY * this.height];
    const m = { a: a * this.scaleX * size, b: b * this.scaleX * size, c: c * this.scaleY * size, d: d * this.scaleY * size };
    return { ...m, x: this.#place.x + this.x - m.a * left - m.c * top, y: this.#place.y + this.y - m.b * left - m.d * top };
  }
  /** From this node's units to the screen's. */
  worldTransform(): Matrix2D {
    const own = this.#transform();
    return this.parent ? multiply(this.parent.worldTransform(), own) : own;
  }
  /** A point of this node, in units of the screen. */
  toScreen({ x, y }: Vector2D): Vector2D {
    const m = this.worldTransform();
    return { x: m.a * x + m.c * y + m.x, y: m.b * x + m.d * y + m.y };
  }
  fromScreen(point: Vector2D): Vector2D {
    const m = this.worldTransform();
    const [x, y, size] = [point.x - m.x, point.y - m.y, m.a * m.d - m.b * m.c];
    return { x: (m.d * x - m.c * y) / size, y: (m.a * y - m.b * x) / size };
  }
  /** The box on the screen; of a turned node, what encloses it. */
  bounds(): Rectangle {
    const corners = [0, 1, 2, 3].map((i) => this.toScreen({ x: i & 1 ? this.width : 0, y: i & 2 ? this.height : 0 }));
    const [xs, ys] = [corners.map(({ x }) => x), corners.map(({ y }) => y)];
    const [x, y] = [Math.min(...xs), Math.min(...ys)];
    return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y };
  }

  // --- how it looks ---
  alpha = 1;
  /** Multiplied with the colours of the node and of all that lies in it. Its alpha is that of `alpha`. */
  color: Color = WHITE;
  /** `add` for light: glow, rays, glints. Holds for all that lies in the node, unless that says otherwise. */
  blend: 'normal' | 'add' | undefined;
  /** Cuts off what stands over the node's edges. */
  clip = false;
  /** Among its siblings; those with the same order are drawn as they were added. */
  order = 0;
  /** Scenes and their states set `visible`, `hidden` is for the code that shows them: it is drawn when neither hides it. */
  visible = true;
  hidden = false;

  // --- what it does ---
  /** Takes no touches otherwise, and neither does what lies in it. */
  enabled = true;
  /** An inactive node stands still, with all that lies in it. */
  active = true;
  /** How fast time goes for this node and all that lies in it. */
  timeScale = 1;
  /** Classes that have this method get it called in every frame while they are on the screen and active. */
  update?(ms: number): void;
  /** Comes onto the screen, or goes from it, alone or with its parent. */
  protected entered?(): void;
  protected left?(): void;
}
