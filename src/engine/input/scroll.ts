import { clamp } from '../../runtime/numbers.ts';
import { Signal } from '../../runtime/signal.ts';
import type { Vector2D } from '../nodes/values.ts';
import { Glide } from './glide.ts';
import type { ScrollViewNode } from './scroll-view.ts';
import { lengthIn, type Touch, type TouchListener, tremble } from './touch.ts';

/** Units per millisecond: whoever touches a list that runs faster wants to stop it, and not to press what is under the finger. */
const fast = 0.1;

/** Lets a finger, the wheel or code scroll what lies in a node. */
export class Scroll extends Glide implements TouchListener {
  readonly drags = true;
  /** It has come to rest, after a finger has let it go or code has sent it somewhere. */
  readonly finished = new Signal();
  #touch: Touch | undefined;
  /** Where the finger was last, along the way. */
  #last = 0;
  #isRunning = false;
  /** Where the wheel has sent it: when it rests there, it goes on to the nearest stop. */
  #wheeled = NaN;

  /**
   * `along` is the axis, 0 for to the right and 1 for down; `moved` shows the new position. Where one finger scrolls along
   * both axes, `both` is the listener that the two belong to.
   */
  constructor(
    private readonly node: ScrollViewNode,
    private readonly along: () => number,
    private readonly moved: () => void,
    private readonly both?: TouchListener,
  ) {
    super();
  }

  protected override get give(): number {
    return this.node.scrollBehaviour.resistance ?? this.view;
  }

  begin(touch: Touch): void {
    if (!this.both) this.node.pointTouch.emit(touch.start);
    if (Math.abs(this.speed) > fast) this.#hold(touch, 0);
  }
  move(touch: Touch): void {
    const along = this.along();
    const way = this.#way(touch);
    const now = way[along]!;
    if (touch !== this.#touch) {
      const slack = lengthIn(this.node, tremble)[along ? 'y' : 'x'];
      const length = this.both ? Math.hypot(...way) : Math.abs(now);
      const isAlong = length > slack && length >= Math.abs(way[1 - along]!);
      if (!isAlong || this.#givesWay(touch, now) || !this.#hold(touch, (now / length) * slack)) return;
    }
    this.drag((this.#last - now) * this.node.scrollBehaviour.sensitivity, touch.time);
    this.#last = now;
    this.moved();
  }
  end(touch: Touch): void {
    if (!this.both && !touch.hasScrolled) this.node.pointTouchUp.emit({ x: touch.x, y: touch.y });
    this.cancel(touch);
  }
  cancel(touch: Touch): void {
    if (touch !== this.#touch) return;
    this.#touch = undefined;
    this.release(touch.time);
    this.#run();
  }
  wheel(by: Vector2D): boolean {
    const across = this.both ? by.x : by.x || by.y; // most mice have one wheel, which is good for a lying list too
    const way = (this.along() ? by.y : across) * this.node.wheelSensitivity;
    // "Home" is infinitely far, and no number where the wheel moves nothing.
    if (way) {
      const goal = clamp(this.goal + way, -this.view, this.limit + this.view);
      this.goTo(goal);
      this.#wheeled = goal;
    }
    return this.limit > 0;
  }

  scrollTo(position: number): void {
    const seconds = this.node.scrollToBehaviour.durationInSeconds;
    this.goTo(position, seconds === undefined ? undefined : seconds * 1000);
  }
  override goTo(position: number, ms?: number): void {
    this.#wheeled = NaN;
    super.goTo(position, ms);
    this.#run();
  }
  get isMoving(): boolean {
    return this.#isRunning || this.#touch !== undefined;
  }

  jumpTo(position: number): void {
    this.stop();
    this.position = position;
    this.moved();
  }

  /** How far the finger has gone since it came down, as the node sees it. */
  #way(touch: Touch): readonly [x: number, y: number] {
    const [start, now] = [this.node.fromScreen(touch.start), this.node.fromScreen(touch)];
    return [now.x - start.x, now.y - start.y];
  }
  /** A finger that goes on beyond the end means a list around this one, if that can go the same way. */
  #givesWay({ listeners }: Touch, way: number): boolean {
    if (this.both || (way > 0 ? this.position > 0 : this.position < this.limit)) return false;
    const around = listeners.slice(listeners.findIndex(({ listener }) => listener === this)).filter(({ node }) => node !== this.node);
    return around.some(({ node }) => ((node as Partial<ScrollViewNode>).glideAlong?.(this.along())?.limit ?? 0) > 0);
  }
  #hold(touch: Touch, from: number): boolean {
    if (this.#touch || !touch.capture(this.both ?? this)) return false;
    this.#touch = touch;
    touch.hasScrolled = true;
    this.#last = from;
    this.hold();
    return true;
  }
  #run(): void {
    if (this.#isRunning) return;
    this.#isRunning = true;
    this.node.animate((ms) => {
      let isOver = this.tick(ms);
      if (isOver && !this.#touch && this.position === clamp(this.#wheeled, 0, this.limit)) {
        this.goTo(this.stops(this.#wheeled));
        isOver = this.tick(0);
      }
      this.#isRunning = !isOver;
      this.moved();
      if (isOver && !this.#touch) this.finished.emit();
      return isOver;
    });
  }
}
