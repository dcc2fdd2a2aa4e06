import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { layOut, roomOf } from '../layout/layout.ts';
import { SceneNode } from '../nodes/node.ts';
import type { Vector2D } from '../nodes/values.ts';
import type { Glide } from './glide.ts';
import { Scroll } from './scroll.ts';
import type { Touch, TouchListener } from './touch.ts';

/** A window on something larger, such as a map, that a finger pushes in every direction. */
export class AreaNode extends SceneNode implements TouchListener {
  readonly drags = true;
  readonly scrolled = new Signal();
  readonly scrollFinished = new Signal();
  readonly #content: SceneNode;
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
    super.add(this.#content);
    for (const { finished } of this.#axes) finished.add(() => this.#axes.some(({ isMoving }) => isMoving) || this.scrollFinished.emit());
  }

  /** It scrolls as far as the largest of its children goes. */
  override add(child: SceneNode): void {
    this.#content.add(child);
  }

  /** The point of the content that lies in the top left corner. */
  get contentOffset(): Vector2D {
    return { x: this.#axes[0]!.position, y: this.#axes[1]!.position };
  }
  set contentOffset({ x, y }: Vector2D) {
    this.#axes.forEach((scroll, axis) => scroll.jumpTo(axis ? y : x));
  }
  /** Goes there by itself. */
  scrollTo({ x, y }: Vector2D): void {
    this.#axes.forEach((scroll, axis) => scroll.goTo(axis ? y : x));
  }
  glideAlong(axis: number): Glide | undefined {
    return this.#axes[axis];
  }

  begin(touch: Touch): void {
    for (const scroll of this.#axes) scroll.begin(touch);
  }
  move(touch: Touch): void {
    for (const scroll of this.#axes) scroll.move(touch);
  }
  end(touch: Touch): void {
    for (const scroll of this.#axes) scroll.end(touch);
  }
  cancel(touch: Touch): void {
    this.end(touch);
  }
  wheel({ x, y }: Vector2D): void {
    this.scrollTo({ x: this.#axes[0]!.goal + x, y: this.#axes[1]!.goal + y });
  }

  protected override resized(): void {
    this.game.beforeDraw(() => this.isDisposed || this.#measure());
  }

  #measure(): void {
    const rooms = this.#content.children.map((child) => roomOf(child, this.width, this.height));
    const [width, height] = this.#axes.map((scroll, axis) => {
      scroll.view = axis ? this.height : this.width;
      scroll.limit = Math.max(0, ...rooms.map((room) => room[axis]! - scroll.view));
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
