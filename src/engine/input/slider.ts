import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import type { Touch, TouchListener } from './touch.ts';

/** Its last child is the knob, which follows the finger from the left edge to the right one. */
export class SliderNode extends SceneNode implements TouchListener {
  /** The player has moved the knob. */
  readonly changed = new Signal<number>();
  readonly presses = true;
  #value = 0;

  constructor(game: Game) {
    super(game);
    this.touch = this;
  }

  /** From 0 to 1. */
  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = Math.min(1, Math.max(0, value));
    const knob = this.children.at(-1);
    if (knob) knob.x = (this.#value - 0.5) * (this.width - knob.width);
  }
  protected override resized(): void {
    this.game.beforeDraw(() => (this.value = this.#value)); // the knob gets its size after the slider
  }

  /** The finger belongs to the slider at once, or the list around it would scroll. */
  begin(touch: Touch): void {
    touch.capture(this);
    this.move(touch);
  }
  move(touch: Touch): void {
    const knob = this.children.at(-1)?.width ?? 0;
    const before = this.#value;
    this.value = (this.fromScreen(touch).x - knob / 2) / (this.width - knob);
    if (this.#value !== before) this.changed.emit(this.#value);
  }
}
