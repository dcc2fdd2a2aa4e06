import { clamp } from '../../runtime/numbers.ts';
import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { Placement } from '../layout/layout.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';
import type { Touch, TouchListener } from './touch.ts';

/** Its last child is the knob, which follows the finger from the left edge to the right one. */
export class SliderNode extends SceneNode implements TouchListener {
  /** The player has moved the knob. */
  readonly changed = new Signal<number>();
  readonly presses = true;
  /** What it changes, for code that serves several. */
  actionId = 0;
  #value = 0;
  #min = 0;
  #max = 1;

  constructor(game: Game) {
    super(game);
    this.touch = this;
  }

  get min(): number {
    return this.#min;
  }
  set min(min: number) {
    this.#min = min;
    this.#show();
  }
  get max(): number {
    return this.#max;
  }
  set max(max: number) {
    this.#max = max;
    this.#show();
  }
  /** From `min` to `max`; the three may be set in any order. */
  get value(): number {
    return Math.min(this.#max, Math.max(this.#min, this.#value));
  }
  set value(value: number) {
    this.#value = value;
    this.#show();
  }
  #show(): void {
    const knob = this.children.at(-1);
    const share = (this.value - this.#min) / (this.#max - this.#min || 1);
    if (knob) knob.x = (knob.layout instanceof Placement ? share - 0.5 : share) * (this.width - knob.width);
  }
  protected override resized(): void {
    this.game.beforeDraw(() => this.#show()); // the knob gets its size after the slider
  }

  /** The finger belongs to the slider at once, or the list around it would scroll. */
  begin(touch: Touch): void {
    touch.capture(this);
    this.move(touch);
  }
  move(touch: Touch): void {
    const knob = this.children.at(-1)?.width ?? 0;
    const before = this.value;
    const share = clamp((this.fromScreen(touch).x - knob / 2) / (this.width - knob), 0, 1);
    this.value = this.#min + share * (this.#max - this.#min);
    if (this.value !== before) this.changed.emit(this.value);
  }
}

registerProperties(SliderNode, { ActionId: ['INT', 'actionId'], Min: ['FLOAT', 'min'], Value: ['FLOAT', 'value'], Max: ['FLOAT', 'max'] });
