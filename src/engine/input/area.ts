/*
 * Scrolls its children in two directions by moving one inner node that holds them all. Touches and
 * the wheel go to two `Scroll`s, one for each axis, which keep the position and its limit; when
 * they report a change, the inner node is shifted the opposite way. Changes of size or children
 * lead to a new measuring just before drawing, which sets those limits.
 */
import type { Game } from '../game/game.ts';
import { layOut, placeOf, roomOf } from '../layout/layout.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';
import type { Size, Vector2D } from '../nodes/values.ts';
import type { Glide } from './glide.ts';
import { ScrollViewNode } from './scroll-view.ts';
import { Scroll } from './scroll.ts';
import type { Touch, TouchListener } from './touch.ts';

/** A window on something larger, such as a map, that a finger pushes in every direction. */
export class AreaNode extends ScrollViewNode implements TouchListener {
  readonly drags = true;
  #contentSize: Size | undefined;
  readonly #content: SceneNode;
  /**
   * Index 0 is horizontal, 1 vertical. `#show` reads both, so it can't be called before this field
   * is complete.
   */
  readonly #axes = [0, 1].map(
    (axis) =>
      new Scroll(
        this,
        () => axis,
        () => this.#show(),
        this,
      ),
  );

  constructor(game: Game) {
    super(game);
    this.touch = this;
    this.clip = true;
    this.#content = new SceneNode(game);
    this.#content.pivotX = this.#content.pivotY = 0;
    this.#content.layout = { contentResized: () => this.resized(), childLeft: () => this.resized() };
    // Past the own `add`, which would put the content into itself.
    super.add(this.#content);
    // The axes come to rest separately; the end is told only when neither moves any more.
    for (const { finished } of this.#axes) finished.add(() => this.#axes.some(({ isMoving }) => isMoving) || this.scrollFinished.emit());
  }

  override add(child: SceneNode): void {
    this.#content.add(child);
    if (!child.layout && !this.#contentSize) this.resized(); // one with a layout tells by itself
  }

  /** How far it scrolls. Unless said, as far as the largest of its children goes. */
  get contentSize(): Size {
    return this.#contentSize ?? this.#content.boxSize;
  }
  set contentSize(size: Size) {
    this.#contentSize = size;
    this.#measure();
  }

  get contentOffset(): Vector2D {
    return { x: this.#axes[0]!.position, y: this.#axes[1]!.position };
  }
  set contentOffset({ x, y }: Vector2D) {
    this.#axes.forEach((scroll, axis) => scroll.jumpTo(axis ? y : x));
  }
  /** Goes there by itself. */
  scrollTo({ x, y }: Vector2D): void {
    this.#axes.forEach((scroll, axis) => scroll.scrollTo(axis ? y : x));
  }
  glideAlong(axis: number): Glide | undefined {
    return this.#axes[axis];
  }

  begin(touch: Touch): void {
    this.pointTouch.emit(touch.start);
    for (const scroll of this.#axes) scroll.begin(touch);
  }
  move(touch: Touch): void {
    for (const scroll of this.#axes) scroll.move(touch);
  }
  end(touch: Touch): void {
    // A finger that has scrolled was no tap.
    if (!touch.hasScrolled) this.pointTouchUp.emit({ x: touch.x, y: touch.y });
    this.cancel(touch);
  }
  cancel(touch: Touch): void {
    for (const scroll of this.#axes) scroll.cancel(touch);
  }
  wheel(by: Vector2D): boolean {
    // With no room to scroll vertically, an upright wheel pushes sideways: { x: 0, y: 30 } becomes
    // { x: 30, y: 0 }.
    const isStrip = this.#axes[1]!.limit === 0;
    // `map` rather than `some`, so that the second axis gets its share even if the first has
    // moved.
    return this.#axes.map((scroll) => scroll.wheel(isStrip ? { x: by.x || by.y, y: 0 } : by)).includes(true);
  }

  protected override resized(): void {
    // The node may be disposed before the call comes.
    this.game.beforeDraw(() => this.isDisposed || this.#measure());
  }

  #measure(): void {
    const given = this.#contentSize;
    // Right and bottom edge of what a child needs: by its layout if it has a place there,
    // otherwise by where it stands.
    const roomFor = (child: SceneNode) =>
      placeOf(child)
        ? roomOf(child, this.width, this.height)
        : [child.x - child.origin.x + child.width, child.y - child.origin.y + child.height];
    const rooms = given ? [[given.width, given.height]] : this.#content.children.map(roomFor);
    const [width, height] = this.#axes.map((scroll, axis) => {
      scroll.view = axis ? this.height : this.width;
      // A window 400 wide with a child reaching to 1000 can scroll 600. Without children, or with
      // smaller ones, the limit is 0 and the content fills the window.
      scroll.limit = Math.max(0, ...rooms.map((room) => room[axis]! - scroll.view));
      // When the content shrinks, a resting position is pulled back to the new limit; one in
      // motion is left to its `Scroll`.
      if (!scroll.isMoving) scroll.position = Math.min(scroll.position, scroll.limit);
      return scroll.view + scroll.limit;
    });
    this.#content.place(0, 0, width!, height!);
    layOut(this.#content);
    this.#show();
  }

  #show(): void {
    const { x, y } = this.contentOffset;
    this.#content.x = -x;
    this.#content.y = -y;
    this.scrolled.emit();
  }
}

registerProperties(AreaNode, { ContentSize: ['SIZE', 'contentSize'] });
