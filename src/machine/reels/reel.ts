import { type Ease, easeIn, easeOut, linear } from '../../runtime/steps.ts';

/** Part of a reel's way: so many cells in so many ms, and how they are spread over that time. */
interface Leg {
  readonly ms: number;
  readonly cells: number;
  readonly ease: Ease;
  readonly ended?: (() => void) | undefined;
}

const lift = 0.1; // cells that it rises before it falls
const beyond = 0.15; // cells that it runs too far before it rests
const braking = 2; // cells
const landing = 0.4; // of full speed, when it reaches its place
const start = { rising: 90, falling: 160 }; // ms
export const startMs = start.rising + start.falling; // until it runs at full speed
const spare = 4; // icons kept beside those on the screen, for lift and bounce

const pull: Ease = (part) => part ** 2;
const brake: Ease = (part) => (2 * part - (1 - landing) * part ** 2) / (1 + landing);
/** Back, a little further and to rest. */
const spring: Ease = (part) => 1 - Math.cos(part * Math.PI * 1.5) * (1 - part) ** 2;

/**
 * One reel: icons that come in at the top and leave at the bottom.
 *
 *   stands ──spin──▶ lifts, falls faster and faster, runs ──stopOn──▶ runs until the result is in, brakes, bounces ──▶ stands
 *
 * A result is never swapped in: it comes down like all other icons, and the reel rests exactly on it.
 */
export class Reel {
  /** Cells travelled so far; the icon with index `i` stands in row `at - i`. Whole while the reel stands. */
  at = 0;
  /** Cells a second, in the last frame. */
  speed = 0;
  #pace = 0; // cells a second at full speed
  #legs: Leg[] = [];
  #passed = 0; // ms of the first leg
  #from = 0; // where it began
  readonly #icons: number[] = []; // a ring
  #newest = 0; // its index
  #drops: readonly number[] = []; // cells that the icon in each row falls
  #coming: number[] = []; // next to come in
  #strip: readonly number[] = [0]; // comes in otherwise
  #next = 0;

  constructor(readonly rows: number) {}

  get stands(): boolean {
    return this.#legs.length === 0;
  }

  /** Known for the rows on the screen, one above and one below. */
  icon(index: number): number {
    return this.#icons[index % (this.rows + spare)]!;
  }

  /** How many cells the icon is still above its row, while it falls into a gap. */
  above(index: number): number {
    const [leg] = this.#legs;
    const cells = this.#drops[this.at - index] ?? 0;
    return leg ? cells * (1 - easeIn(this.#passed / leg.ms)) : 0;
  }

  /** What runs past while it spins, beginning anywhere. */
  set strip(icons: readonly number[]) {
    this.#strip = icons.length ? icons : [0];
    this.#next = Math.floor(Math.random() * icons.length);
  }

  /** At once. */
  show(icons: readonly number[]): void {
    this.#legs = [];
    this.speed = 0;
    this.at = Math.round(this.at) + this.rows + spare;
    this.#newest = this.at - this.rows - 1;
    this.#bring(icons, this.at);
    this.#fill();
  }

  /** The icons in these rows go, those above them fall down, and new ones follow: `icons` is what then stands there. */
  collapse(rows: readonly number[], icons: readonly number[]): void {
    this.show(icons);
    const stay = [...icons.keys()].filter((row) => !rows.includes(row));
    this.#drops = icons.map((_, row) => row - (stay[row - rows.length] ?? row - rows.length));
    this.#go({ ms: 140 + 60 * rows.length, cells: 0, ease: linear, ended: () => (this.#drops = []) });
  }

  spin(pace: number, wait = 0): void {
    this.#pace = pace;
    this.#go(
      { ms: wait, cells: 0, ease: linear },
      { ms: start.rising, cells: -lift, ease: easeOut },
      { ms: start.falling, cells: (pace * start.falling) / 2000, ease: pull },
      running(pace),
    );
  }

  /** Goes on faster or slower. */
  hurry(pace: number): void {
    this.#pace = pace;
    this.#go(running(pace));
  }

  /** Comes to rest on these icons as soon as they can have come in; `bounced` hears of the lowest point, `rested` of the end. */
  stopOn(icons: readonly number[], bounced?: () => void, rested?: () => void): void {
    const top = Math.ceil(this.at) + this.rows + braking;
    const way = top - braking - this.at;
    this.#bring(icons, top);
    this.#go(
      { ms: (way / this.#pace) * 1000, cells: way, ease: linear },
      { ms: ((2 * braking) / (this.#pace * (1 + landing))) * 1000, cells: braking, ease: brake },
      { ms: 70, cells: beyond, ease: easeOut, ended: bounced },
      { ms: 160, cells: -beyond, ease: spring, ended: () => ((this.at = top), rested?.()) },
    );
  }

  tick(ms: number): void {
    const before = this.at;
    let left = ms;
    for (let [leg] = this.#legs; leg && left >= 0; [leg] = this.#legs) {
      this.#passed += left;
      left = this.#passed - leg.ms;
      this.at = this.#from + leg.cells * (left < 0 ? leg.ease(this.#passed / leg.ms) : 1);
      if (left < 0) break;
      this.#go(...this.#legs.slice(1));
      leg.ended?.();
    }
    if (ms > 0) this.speed = (1000 * (this.at - before)) / ms;
    this.#fill();
  }

  #go(...legs: Leg[]): void {
    this.#legs = legs;
    this.#passed = 0;
    this.#from = this.at;
  }

  /** The first of them will have this index. */
  #bring(icons: readonly number[], index: number): void {
    const before = index - icons.length - this.#newest;
    this.#coming = [...Array.from({ length: before }, () => this.#fromStrip()), ...icons.toReversed()];
  }

  #fill(): void {
    while (this.#newest <= this.at) this.#icons[++this.#newest % (this.rows + spare)] = this.#coming.shift() ?? this.#fromStrip();
  }

  #fromStrip(): number {
    return this.#strip[this.#next++ % this.#strip.length]!;
  }
}

/** For an hour: nobody waits longer. */
const running = (pace: number): Leg => ({ ms: 3.6e6, cells: pace * 3600, ease: linear });
