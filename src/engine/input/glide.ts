import { curves } from '../actions/easing.ts';

/** Per millisecond: what is left of the speed of a list that was let go. */
const drag = 0.998;
/** Per millisecond: how hard a spring pulls. It comes to rest after about half a second, without swinging. */
const pull = 0.012;
/** Milliseconds: a finger that rested that long before it let go has thrown nothing. */
const rest = 60;
/** Units and units per millisecond that nobody sees any more. */
const still = 0.1;

/**
 * Something that a finger pushes along a line, throws and catches. Beyond 0 and `limit` it follows less and less, and
 * springs back.
 */
export class Glide {
  position = 0;
  limit = 0;
  /** How much of it is seen at once. */
  view = 1;
  /** Where it would like to come to rest, near a position. */
  stops: (position: number) => number = (position) => position;
  #speed = 0;
  #target: number | undefined;
  /** The way to the target, where that takes a given time. */
  #trip: { readonly from: number; readonly ms: number; passed: number } | undefined;
  #finger: number | undefined;
  #moves: { readonly at: number; readonly time: number }[] = [];

  /** Units per millisecond. */
  get speed(): number {
    return this.#speed;
  }

  /** Units by which it can be pulled beyond its ends. */
  protected get give(): number {
    return this.view;
  }

  hold(): void {
    this.stop();
    this.#finger = this.#stretched(this.position, (over) => over / Math.max(0.01, 1 - over / (this.give || 1)));
    this.#moves = [];
  }
  drag(by: number, time: number): void {
    if (this.#finger === undefined) return;
    this.#finger += by;
    this.position = this.#stretched(this.#finger, (over) => (over * this.give) / (this.give + over || 1));
    this.#moves = [...this.#moves.filter((move) => time - move.time < 100), { at: this.#finger, time }];
  }
  release(time: number): void {
    const [first, last] = [this.#moves[0], this.#moves.at(-1)];
    const isThrown = first && last && last.time > first.time && time - last.time < rest;
    this.#finger = undefined;
    this.#speed = isThrown ? (last.at - first.at) / (last.time - first.time) : 0;
    const far = this.position - this.#speed / Math.log(drag);
    const stop = this.stops(far);
    if (this.position !== this.#within(this.position)) this.goTo(this.position);
    else if (stop !== far) this.goTo(stop);
  }

  /** Moves there by itself: in the given time, or pulled by a spring. */
  goTo(position: number, ms?: number): void {
    this.#target = this.#within(position);
    this.#trip = ms === undefined ? undefined : { from: this.position, ms, passed: 0 };
  }
  /** Where it is going, or stands. */
  get goal(): number {
    return this.#target ?? this.position;
  }
  stop(): void {
    this.#speed = 0;
    this.#target = this.#trip = undefined;
  }
  /** Stops, even under a finger. */
  halt(): void {
    this.#finger = undefined;
    this.stop();
  }

  /** Whether it has come to rest. */
  tick(ms: number): boolean {
    if (this.#finger !== undefined) return true;
    // What it moves may have become shorter on the way.
    const target = this.#target === undefined ? undefined : this.#within(this.#target);
    if (target === undefined) {
      const speed = this.#speed * drag ** ms;
      this.position += (speed - this.#speed) / Math.log(drag);
      this.#speed = speed;
      if (this.position !== this.#within(this.position)) this.#target = this.#within(this.position);
      else if (Math.abs(speed) < still / 10) this.#speed = 0;
    } else if (this.#trip) {
      const { from, ms: length } = this.#trip;
      const part = length > 0 ? Math.min(1, (this.#trip.passed += ms) / length) : 1;
      this.position = target + (from - target) * (1 - curves.out(part));
      if (part === 1) this.stop();
    } else {
      const away = this.position - target;
      const push = this.#speed + pull * away;
      const fade = Math.exp(-pull * ms);
      this.position = target + (away + push * ms) * fade;
      this.#speed = (this.#speed - pull * push * ms) * fade;
      if (Math.abs(this.position - target) < still && Math.abs(this.#speed) < still / 10) {
        this.position = target;
        this.stop();
      }
    }
    this.position = this.#stretched(this.position, (over) => Math.min(over, this.give));
    return this.#speed === 0 && this.#target === undefined;
  }

  #within(position: number): number {
    return Math.min(Math.max(0, position), Math.max(0, this.limit));
  }
  /** The part of a position that lies beyond the ends, made longer or shorter. */
  #stretched(position: number, change: (over: number) => number): number {
    const edge = this.#within(position);
    return position < edge ? edge - change(edge - position) : edge + change(position - edge);
  }
}
