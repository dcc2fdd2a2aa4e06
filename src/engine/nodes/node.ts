import { Life } from '../../runtime/life.ts';
import { Signal, type Source } from '../../runtime/signal.ts';
import type { Stateful } from '../../runtime/steps.ts';
import type { NamedAction } from '../actions/playback.ts';
import type { StateMachine } from '../actions/states.ts';
import type { Assets } from '../content/assets.ts';
import type { Game } from '../game/game.ts';
import type { ImageHitTester } from '../input/hit-tester.ts';
import { Press } from '../input/press.ts';
import { solid, type TouchListener } from '../input/touch.ts';
import type { Effect } from '../render/effect.ts';
import type { Finish } from '../render/looks.ts';
import type { Brush } from '../render/quads.ts';
import {
  ALPHA,
  ANGLE,
  BOX,
  HEIGHT,
  NOBODY,
  ORIGIN_X,
  ORIGIN_Y,
  PIVOT_X,
  PIVOT_Y,
  PLACE_SCALE,
  PLACE_X,
  PLACE_Y,
  SCALE_X,
  SCALE_Y,
  SKEW_X,
  SKEW_Y,
  type Stage,
  WIDTH,
} from '../render/stage.ts';
import type { RenderTargetNode } from './render-target.ts';
import type { SpriteNode } from './sprite.ts';
import { type Color, type Direction, type Matrix2D, multiply, type Rectangle, type Size, type Vector2D } from './values.ts';

export type NodeClass<N extends SceneNode = SceneNode> = abstract new (...args: never[]) => N;

/** Whoever places a node in its parent. */
export interface Layout {
  /** The node has come, was shown or hidden, or its picture or text has got another size. */
  contentResized(node: SceneNode): void;
  /** One of the node's children has gone. */
  childLeft?(node: SceneNode): void;
  /** After `contentResized` it lays out all that stands in the node, before the next frame is drawn. */
  readonly laysOut?: boolean;
}

/** For nodes whose owner calls `place` itself: they keep their box, whatever they show. */
export const byHand: Layout = { contentResized() {} };

const none: readonly SceneNode[] = [];

/**
 * A node of a scene: a place on the screen, and others that lie in it. It moves, fades and goes with its parent.
 *
 * Its box is `width` by `height`; children count from the box's top left corner. The pivot, a point of the box, stands
 * at `x`, `y`, counted from the place that a layout has given to the node, or from the parent's corner without one.
 */
export class SceneNode implements Stateful {
  id = '';
  declare tags?: readonly string[];
  parent: SceneNode | undefined;
  layout: Layout | undefined;
  #children = none;
  #life: Life | undefined;

  // Where the node stands in the lists of the stage.
  readonly #stage: Stage;
  slot: number;
  row = 0;
  quad = 0;
  quads = 0;

  constructor(readonly game: Game) {
    this.#stage = game.stage;
    this.slot = game.stage.take();
  }

  #assets: Assets | undefined;
  /** Pictures and sounds by the names that its scene knows. */
  get assets(): Assets {
    return this.#assets ?? this.game.content;
  }
  set assets(assets: Assets) {
    this.#assets = assets;
  }

  // --- its family ---

  /** The `density` of the last parent that it was taken out of. */
  declare private densityAround?: number;

  /** From back to front: by `order`, and those with the same order as they were added. */
  get children(): readonly SceneNode[] {
    return this.#children;
  }

  /** In front of all siblings of its `order`. */
  add(child: SceneNode): void {
    const isMoved = child.parent !== this; // or it only changes its place among its siblings
    if (isMoved) child.remove();
    else child.#leave();
    child.parent = this;
    this.game.paceChanges++;
    this.#stage.above[child.slot] = (child.model ?? this).slot;
    if (this.#children === none) this.#children = [child];
    else {
      const siblings = this.#children as SceneNode[];
      let at = siblings.length;
      while (at > 0 && siblings[at - 1]!.#order > child.#order) at--;
      if (at === siblings.length) siblings.push(child);
      else siblings.splice(at, 0, child);
    }
    this.#stage.isStale = true;
    if (isMoved && child.densityAround !== undefined && child.densityAround !== this.density) child.repaintAll();
    child.layout?.contentResized(child);
  }

  /** Takes the node out of its parent; it can be added again. */
  remove(): void {
    if (this.parent) this.densityAround = this.parent.density;
    this.#leave();
  }
  #leave(): void {
    if (!this.parent) return;
    const siblings = this.parent.#children as SceneNode[];
    siblings.splice(siblings.indexOf(this), 1);
    this.parent.layout?.childLeft?.(this.parent);
    this.parent = undefined;
    this.game.paceChanges++;
    this.#stage.isStale = true;
  }

  /** Takes the node out and ends it, with all that lies in it and all that their `life` owns. */
  dispose(): void {
    this.#leave();
    this.#end();
  }
  /** Ends all that stands in the node, and keeps the node itself. */
  disposeChildren(): void {
    for (const child of this.#children.slice()) child.dispose();
  }
  #end(): void {
    if (this.isDisposed) return;
    this.#stage.give(this);
    this.slot = NOBODY;
    if (this.#children !== none) for (const child of this.#children.slice()) child.#end(); // who hears of an end may take others out
    this.#life?.end();
  }
  get isDisposed(): boolean {
    return this.slot === NOBODY;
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
    const below = [...this.#children];
    for (const node of below) {
      if (node.id === id && node instanceof kind) return node;
      below.push(...node.#children);
    }
    return undefined;
  }
  /** All nodes of this kind below, children first. */
  all<N extends SceneNode>(kind: NodeClass<N>): N[] {
    const found: SceneNode[] = [...this.#children];
    for (const node of found) found.push(...node.#children);
    return found.filter((node): node is N => node instanceof kind);
  }

  // --- where it stands ---

  get x(): number {
    return this.#stage.spots[this.slot * 8]!;
  }
  set x(x: number) {
    this.#stage.spots[this.slot * 8] = x;
    this.#stage.moved[this.row] = 1;
  }
  get y(): number {
    return this.#stage.spots[this.slot * 8 + 1]!;
  }
  set y(y: number) {
    this.#stage.spots[this.slot * 8 + 1] = y;
    this.#stage.moved[this.row] = 1;
  }

  declare scaleX: number;
  declare scaleY: number;
  /** Clockwise, in degrees. */
  declare angle: number;
  declare skewX: number;
  declare skewY: number;
  /** The point that stands at `x`, `y` and round which the node turns and grows, as a share of its box. */
  declare pivotX: number;
  declare pivotY: number;
  /** The pivot in units, from the box's corner. */
  get origin(): Vector2D {
    const [{ boxes }, box] = [this.#stage, this.slot * BOX];
    return { x: this.pivotX * this.width + boxes[box + ORIGIN_X]!, y: this.pivotY * this.height + boxes[box + ORIGIN_Y]! };
  }
  set origin({ x, y }: Vector2D) {
    const [{ boxes }, box] = [this.#stage, this.slot * BOX];
    boxes[box + ORIGIN_X] = x - this.pivotX * this.width;
    boxes[box + ORIGIN_Y] = y - this.pivotY * this.height;
    this.#stage.bend(this);
  }
  /** Sets both. */
  get scale(): number {
    return this.scaleX;
  }
  set scale(scale: number) {
    const { boxes } = this.#stage;
    boxes[this.slot * BOX + SCALE_X] = boxes[this.slot * BOX + SCALE_Y] = scale;
    this.#stage.bend(this);
  }

  get width(): number {
    return this.#stage.boxes[this.slot * BOX + WIDTH]!;
  }
  set width(width: number) {
    this.#resize(width, this.height);
  }
  get height(): number {
    return this.#stage.boxes[this.slot * BOX + HEIGHT]!;
  }
  set height(height: number) {
    this.#resize(this.width, height);
  }
  /** A node that was given a size keeps it, whatever it shows; only a layout gives it another one. */
  get boxSize(): Size {
    return { width: this.width, height: this.height };
  }
  set boxSize({ width, height }: Size) {
    this.layout ??= byHand;
    this.#resize(width, height);
  }
  declare private corner?: Vector2D;
  /** Where the node says that it is, in its own units: layouts measure this, and fingers hit it. */
  get boundingRect(): Rectangle {
    return { x: 0, y: 0, ...this.corner, ...this.boxSize };
  }
  set boundingRect(rectangle: Rectangle) {
    this.corner = { x: rectangle.x, y: rectangle.y };
    this.boxSize = rectangle;
  }
  #resize(width: number, height: number): void {
    const { boxes } = this.#stage;
    const box = this.slot * BOX;
    if (boxes[box + WIDTH] === width && boxes[box + HEIGHT] === height) return;
    boxes[box + WIDTH] = width;
    boxes[box + HEIGHT] = height;
    this.#stage.bend(this);
    this.resized();
  }

  /** For layouts: where the pivot lies in the parent, how large the node's box is, and how much all of it is scaled. */
  place(x: number, y: number, width: number, height: number, scale = 1): void {
    const { boxes } = this.#stage;
    const box = this.slot * BOX;
    const isThere = boxes[box + PLACE_X] === x && boxes[box + PLACE_Y] === y && boxes[box + PLACE_SCALE] === scale;
    if (isThere && boxes[box + WIDTH] === width && boxes[box + HEIGHT] === height) return;
    if (this.isGone !== (scale === 0)) this.#stage.isStale = true;
    const before = boxes[box + PLACE_SCALE] || 1;
    boxes[box + PLACE_X] = x;
    boxes[box + PLACE_Y] = y;
    boxes[box + PLACE_SCALE] = scale;
    this.#stage.bend(this);
    this.#resize(width, height);
    if ((scale || 1) !== before) this.repaintAll(); // see `density`
  }
  /** The layout has no place for it, as for what only an upright screen shows: it isn't drawn, and needs no pictures. */
  get isGone(): boolean {
    return this.#stage.boxes[this.slot * BOX + PLACE_SCALE] === 0;
  }
  /** For code that places more than a layout can: called when what lies in the node may have got another place or size. */
  laidOut?(): void;
  /** The box has got another size. */
  protected resized(): void {
    if (this.paint) this.repaint();
  }

  declare private model?: SceneNode | undefined;
  /** Whose places decide about its own, above all the first one's. */
  get leaders(): readonly (SceneNode | undefined)[] {
    return [this.inherit ? this.parent : (this.model ?? this.parent)];
  }
  /** From now on it moves and fades with another node of its scene instead of its parent. It is still drawn in its own turn. */
  follow(model: SceneNode): void {
    for (let above: SceneNode | undefined = model; above; above = above.leaders[0])
      if (above === this) throw new Error(`"${this.id}" can't follow "${model.id}", which follows it.`);
    const { followers } = this.#stage;
    const attach = (to: SceneNode | undefined) => {
      this.model = to;
      if (this.parent && !this.isDisposed) this.#stage.above[this.slot] = (to ?? this.parent).slot;
      this.#stage.isStale = true;
    };
    attach(model);
    followers.add(this);
    model.life.own(() => attach(undefined));
    this.life.own(() => void followers.delete(this));
  }

  /** Of a follower that takes only a part of its parent's place: called when that is known. */
  inherit?(): void;

  /** From this node's units to the screen's. */
  worldTransform(): Matrix2D {
    const own = this.#stage.transformOf(this.slot);
    const above = this.model ?? this.parent;
    return above ? multiply(above.worldTransform(), own) : own;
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
    const { a, b, c, d, x, y } = this.worldTransform();
    const { width, height } = this;
    const left = Math.min(0, a * width) + Math.min(0, c * height);
    const top = Math.min(0, b * width) + Math.min(0, d * height);
    return {
      x: x + left,
      y: y + top,
      width: Math.abs(a * width) + Math.abs(c * height),
      height: Math.abs(b * width) + Math.abs(d * height),
    };
  }
  /**
   * Pixels of the screen for one unit of this node. What animations do to its scale doesn't count. What has no place on this
   * shape of screen paints as if it had one, since it may come back as it is.
   */
  get density(): number {
    const scale = this.#stage.boxes[this.slot * BOX + PLACE_SCALE]! || 1;
    return scale * (this.parent ? this.parent.density : this.game.density);
  }

  // --- how it looks ---

  get alpha(): number {
    return this.#stage.boxes[this.slot * BOX + ALPHA]!;
  }
  set alpha(alpha: number) {
    const { boxes, colors, moved } = this.#stage;
    boxes[this.slot * BOX + ALPHA] = alpha;
    const byte = alpha <= 0 ? 0 : alpha >= 1 ? 255 : alpha * 255 + 0.5;
    colors[this.slot] = (colors[this.slot]! & 0xffffff) | (byte << 24);
    moved[this.row] = 1;
  }
  /** Multiplied with the colours of the node and of all that lies in it. Its alpha is that of `alpha`. */
  get color(): Color {
    return this.#stage.colors[this.slot]! >>> 0;
  }
  set color(color: Color) {
    const { colors, moved } = this.#stage;
    colors[this.slot] = (colors[this.slot]! & 0xff000000) | (color & 0xffffff);
    moved[this.row] = 1;
  }

  #order = 0;
  /** Among its siblings; those with the same order are drawn as they were added. */
  get order(): number {
    return this.#order;
  }
  set order(order: number) {
    if (order === this.#order) return;
    this.#order = order;
    this.parent?.add(this);
  }

  #visible = true;
  #hidden = false;
  /** Scenes and their states set `visible`, `hidden` is for the code that shows them: it is drawn when neither hides it. */
  get visible(): boolean {
    return this.#visible;
  }
  set visible(visible: boolean) {
    if (visible === this.#visible) return;
    this.#visible = visible;
    this.#shown();
  }
  get hidden(): boolean {
    return this.#hidden;
  }
  set hidden(hidden: boolean) {
    if (hidden === this.#hidden) return;
    this.#hidden = hidden;
    this.#shown();
  }
  #shown(): void {
    this.#stage.isStale = true;
    this.layout?.contentResized(this);
  }

  /** What is done to the node and to all that lies in it: set by the four that follow. */
  finish: Finish | undefined;
  refine(finish: Finish): void {
    const { finish: before } = this;
    const changed = (Object.keys(finish) as (keyof Finish)[]).filter((key) => finish[key] !== before?.[key]);
    if (changed.length === 0) return;
    this.finish = { ...before, ...finish };
    const isOtherStrength = changed.length === 1 && before?.effect && finish.effect;
    if (isOtherStrength) this.#stage.looks.recolour();
    else this.#stage.isStale = true;
  }
  /** Cuts off what stands over the node's edges. */
  get clip(): boolean {
    return this.finish?.clip ?? false;
  }
  set clip(clip: boolean) {
    this.refine({ clip });
  }
  /** What lies in the node does the same, unless it says otherwise. */
  get blend(): Finish['blend'] {
    return this.finish?.blend;
  }
  set blend(blend: Finish['blend']) {
    this.refine({ blend });
  }
  // One number of `effect` each, so that animations can move them.
  declare brightness: number;
  declare contrast: number;
  declare saturation: number;
  declare hue: number;
  /** Makes it grey, brighter, another colour. */
  get effect(): Effect | undefined {
    return this.finish?.effect;
  }
  set effect(effect: Effect | undefined) {
    this.refine({ effect });
  }
  /**
   * Shows only what lies where the picture of this sprite is, such as light that runs over a logo. The sprite must be on
   * the screen too, with an alpha of 0 if it isn't to be seen.
   */
  get mask(): SpriteNode | undefined {
    return this.finish?.mask;
  }
  set mask(mask: SpriteNode | undefined) {
    this.refine({ mask });
  }

  // --- what it shows ---

  /** Shows what this draws, instead of what it drew before. Moving, turning, fading and colouring the node needs no painting. */
  paint?(brush: Brush): void;
  isUnpainted = false;
  /** While the node isn't turned, its corner lies on a whole pixel, so that letters stay crisp. */
  sharp = false;
  /** What `paint` draws has changed: it is called before the next frame that shows the node. */
  repaint(): void {
    if (this.isUnpainted) return;
    this.isUnpainted = true;
    if (this.row > 0) this.#stage.repaint(this);
  }
  /** It has got another density, or pictures have been exchanged: it and all that lies in it paint again, so that letters stay crisp. */
  repaintAll(): void {
    for (const node of [this, ...this.all(SceneNode)]) if (node.paint) node.repaint();
  }
  /** Whether what lies in it is drawn into a texture, and not on the screen. */
  isTarget(): this is RenderTargetNode {
    return false;
  }

  /** The size that a picture or text has by itself; texts that wrap do it at this width. */
  measure?(width: number): Size;
  /** What `paint` draws has changed, and its size too. A node that no layout has placed takes this size. */
  fits(): void {
    this.repaint();
    if (this.layout) return this.layout.contentResized(this);
    const { width, height } = this.measure!(Infinity);
    this.#resize(width, height);
  }

  // --- what it does ---

  #isActive = true;
  #timeScale = 1;
  /** An inactive node stands still, with all that lies in it. */
  get active(): boolean {
    return this.#isActive;
  }
  set active(isActive: boolean) {
    this.#isActive = isActive;
    this.game.paceChanges++;
  }
  /** How fast time goes for this node and all that lies in it. */
  get timeScale(): number {
    return this.#timeScale;
  }
  set timeScale(timeScale: number) {
    this.#timeScale = timeScale;
    this.game.paceChanges++;
  }
  /** Called in every frame while the node is on the screen and active, until it answers true. */
  animate(tick: (ms: number) => boolean): void {
    this.game.animate(this, tick);
  }

  /** Called in every such frame, when all animations have moved what they move. */
  afterAnimations(call: () => unknown): void {
    const whileAlive = () => void (this.isDisposed || call());
    this.animate(() => (this.game.beforeDraw(whileAlive), false));
  }

  // --- states, events and touches ---
  states: StateMachine | undefined;
  /** Animations that its scene has given it by name. */
  declare actions?: Map<string, NamedAction>;
  #events: Map<string, Signal> | undefined;
  touch: TouchListener | undefined;
  /** Touches reach the node, and what lies in it, only where all of them agree. */
  declare hitTesters?: ImageHitTester[];
  /** A rectangle in the node's own units that takes touches instead of its box, unless it is empty. */
  declare touchableArea?: Rectangle | undefined;
  /** With false the node hears of a touch, and what lies behind it does too. */
  declare acceptTouch?: boolean;
  /** The mouse pointer while it is over the node, and when it has left. Unless said, what can be pressed shows a hand. */
  declare hoverPointerType?: string | undefined;
  declare normalPointerType?: string | undefined;
  /** Its taps, if anybody has asked for them. Mostly that is its `touch`; a list has them beside its scrolling. */
  declare press?: Press;
  #isEnabled = true;

  /** Takes no touches otherwise, and neither does what lies in it. */
  get enabled(): boolean {
    return this.#isEnabled;
  }
  set enabled(isEnabled: boolean) {
    this.#isEnabled = isEnabled;
    this.enabledChanged?.();
  }
  protected enabledChanged?(): void;

  get state(): string {
    return this.states?.state ?? '';
  }
  set state(id: string) {
    this.states?.sendEvent(id);
  }
  get settled(): boolean {
    return this.isDisposed || (this.states?.settled ?? true); // or whoever waits would do so forever
  }
  settle(): void {
    this.states?.settle();
  }

  /** An event that this node's own animations raise. */
  raised(event: string): Source<void> {
    const events = (this.#events ??= new Map<string, Signal>());
    const signal = events.get(event) ?? new Signal();
    events.set(event, signal);
    return signal;
  }
  raise(event: string): void {
    this.#events?.get(event)?.emit();
  }

  /** From the moment somebody asks for it, the node takes touches, and nothing behind it does. */
  get tapped(): Source<void> {
    return this.#press.tapped;
  }
  /** Scene files call a tap "Clicked". */
  get clicked(): Source<void> {
    return this.tapped;
  }
  /** Pressed for long. It is no tap then. */
  get held(): Source<void> {
    return this.#press.held;
  }
  /** Wiped over, quickly and far. That is no tap either. */
  get swiped(): Source<Direction> {
    return this.#press.swiped;
  }
  get #press(): Press {
    this.press ??= this.touch instanceof Press ? this.touch : new Press(this);
    if (!this.touch || this.touch === solid) this.touch = this.press;
    return this.press;
  }
}

/** What these are set to bends the node's box; the stage works out how when it is next needed. */
for (const [name, at] of Object.entries({
  scaleX: SCALE_X,
  scaleY: SCALE_Y,
  angle: ANGLE,
  skewX: SKEW_X,
  skewY: SKEW_Y,
  pivotX: PIVOT_X,
  pivotY: PIVOT_Y,
}))
  Object.defineProperty(SceneNode.prototype, name, {
    get(this: SceneNode) {
      return this.game.stage.boxes[this.slot * BOX + at];
    },
    set(this: SceneNode, value: number) {
      this.game.stage.boxes[this.slot * BOX + at] = value;
      this.game.stage.bend(this);
    },
  });

for (const [name, unchanged] of Object.entries({ brightness: 1, contrast: 1, saturation: 1, hue: 0 }))
  Object.defineProperty(SceneNode.prototype, name, {
    get(this: SceneNode) {
      return this.effect?.[name as keyof Effect] ?? unchanged;
    },
    set(this: SceneNode, value: number) {
      const { [name as keyof Effect]: _before, ...others } = this.effect ?? {};
      const effect = value === unchanged ? others : { ...others, [name]: value };
      this.effect = Object.keys(effect).length > 0 ? effect : undefined; // one that changes nothing would still cost
    },
  });
