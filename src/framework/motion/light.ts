import { Game } from '../../engine/game/game.ts';
import type { Touch } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { perSession } from '../../runtime/host.ts';
import type { Life } from '../../runtime/life.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { isSeen, middleOf } from '../views/nodes.ts';

/** A reflection on something that shines. */
export interface Reflection {
  readonly node: SceneNode;
  /** How far it moves to both sides, as a share of the width of what shines. */
  readonly reach: number;
}

/** Units of the screen by which the light moves from one side of a thing to its middle. */
const wave = 260;
/** Milliseconds in which a reflection makes two thirds of its way. */
const inertia = 240;
/** Units of the screen by which the light moves when the device turns by a right angle. */
const swing = 2000;
/** Units: a hand that holds a phone trembles this much. */
const tremble = 14;

/**
 * The light in which gold and foil shine. It goes with the mouse, with a finger, and with a phone that is tilted, where the
 * phone tells. While none of them moves, there is nothing to do in a frame.
 */
export class MovingLight {
  readonly #shining = new Map<SceneNode, readonly Reflection[]>();
  #at: Vector2D = { x: 0, y: 0 };
  #finger: Touch | undefined;
  /** There is something to do in the next frame. */
  #isRunning = false;
  /** All reflections are where they belong. */
  #isStill = true;
  #tilt: Disposable | undefined;

  constructor(
    life: Life,
    private readonly game: Game,
  ) {
    const { touches } = game;
    life.on(touches.hovered, () => this.#moveTo(touches.mouse));
    life.on(touches.began, (touch) => {
      this.#finger = touch;
      this.#start();
    });
    life.on(touches.ended, (touch) => {
      if (touch === this.#finger) this.#finger = undefined;
    });
  }

  /** From now on the light falls on it, until it is gone. */
  fallOn(node: SceneNode, reflections: readonly Reflection[]): void {
    if (this.#shining.has(node)) return;
    this.#shining.set(node, reflections);
    this.#tilt ??= this.game.device.onTilt?.(({ x, y }) => {
      const [to, from] = [{ x: x * swing, y: y * swing }, this.#at];
      if (Math.hypot(to.x - from.x, to.y - from.y) > tremble) this.#moveTo(to);
    });
    node.life.own(() => {
      this.#shining.delete(node);
      if (this.#shining.size > 0) return;
      this.#tilt?.dispose(); // or the phone would go on measuring
      this.#tilt = undefined;
    });
  }

  #moveTo({ x, y }: Vector2D): void {
    this.#at = { x, y };
    this.#start();
  }
  #start(): void {
    this.#isStill = false;
    if (this.#isRunning || this.#shining.size === 0) return;
    this.#isRunning = true;
    this.game.screen.animate((ms) => {
      this.#followFinger();
      if (!this.#isStill) this.#isStill = !this.#shift(ms);
      const mayMove = !this.#isStill || this.#finger !== undefined; // nobody tells when a finger moves on
      this.#isRunning = mayMove && this.#shining.size > 0;
      return !this.#isRunning;
    });
  }

  #followFinger(): void {
    if (this.#finger?.hasScrolled) this.#finger = undefined; // it moves a list, and the light stands still
    const { x, y } = this.#finger ?? this.#at;
    if (x === this.#at.x && y === this.#at.y) return;
    this.#at = { x, y };
    this.#isStill = false;
  }

  /** Answers whether the reflections have further to go. */
  #shift(ms: number): boolean {
    const share = 1 - Math.exp(-ms / inertia);
    let hasWay = false;
    for (const [shining, reflections] of this.#shining) {
      const seen = reflections.filter(({ node }) => isSeen(node));
      if (seen.length === 0) continue;
      const middle = middleOf(shining);
      const side = Math.sin((this.#at.x - middle.x + this.#at.y - middle.y) / wave);
      for (const { node, reach } of seen) {
        const way = side * reach * shining.width - node.x;
        if (Math.abs(way) < 0.5) continue;
        node.x += way * share;
        hasWay = true;
      }
    }
    return hasWay;
  }
}
export const movingLight = perSession((session) => new MovingLight(session, session.get(Game)));
