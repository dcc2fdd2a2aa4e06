import { type Round, reels, rows, symbols } from './rules.ts';

const fast = 24; // rows a second
const between = 0.16; // s, from one reel's stop to the next
const settling = 0.42; // s

const anySymbol = () => Math.floor(Math.random() * symbols.length);

/** One reel, whose symbols run down past the window. */
class Reel {
  /** Rows that have passed; whole when it stands. */
  passed = 0;
  readonly #symbols = new Map<number, number>();
  #speed = 0;
  #stop: { readonly from: number; readonly to: number; readonly field: readonly number[]; time: number } | undefined;

  get isTurning(): boolean {
    return this.#speed > 0;
  }
  /** In the row that is so far from the window's first. */
  symbolAt(row: number): number {
    const symbol = this.#symbols.get(row) ?? anySymbol();
    this.#symbols.set(row, symbol);
    return symbol;
  }

  start(): void {
    this.#speed = fast;
    this.#stop = undefined;
  }
  /** What it shows stands already on the reel, just above the window. */
  stop(field: readonly number[]): void {
    const to = Math.ceil(this.passed) + rows + 1;
    for (const [row, symbol] of field.entries()) this.#symbols.set(row - to, symbol);
    this.#stop = { from: this.passed, to, field, time: 0 };
  }

  /** Answers whether it has come to its stop. */
  tick(seconds: number): boolean {
    const stop = this.#stop;
    if (!stop) {
      this.passed += this.#speed * seconds;
    } else {
      stop.time += seconds;
      const part = Math.min(1, stop.time / settling);
      const eased = 1 + 2.2 * (part - 1) ** 3 + 1.2 * (part - 1) ** 2; // a little too far, and back
      this.passed = part === 1 ? stop.to : stop.from + (stop.to - stop.from) * eased;
      if (part === 1) {
        this.#stop = undefined;
        this.#speed = 0;
      }
    }
    for (const row of this.#symbols.keys()) if (row > rows + 2 - this.passed) this.#symbols.delete(row);
    return stop !== undefined && this.#stop === undefined;
  }
}

export class Reels {
  readonly all = Array.from({ length: reels }, () => new Reel());
  #stops: { readonly round: Round; time: number; next: number; readonly gap: number } | undefined;

  start(): void {
    this.#stops = undefined;
    for (const reel of this.all) reel.start();
  }
  /** From the left, or all at once. */
  stop(round: Round, isQuick: boolean): void {
    this.#stops = { round, time: 0, next: 0, gap: isQuick ? 0 : between };
  }
  hurry(): void {
    if (this.#stops) this.#stops = { ...this.#stops, gap: 0 };
  }

  /** Gives the reels that have just stopped. */
  tick(seconds: number): number[] {
    const stops = this.#stops;
    if (stops) {
      stops.time += seconds;
      while (stops.next < reels && stops.time >= stops.next * stops.gap) {
        this.all[stops.next]!.stop(stops.round.fields[stops.next]!);
        stops.next++;
      }
    }
    return this.all.flatMap((reel, i) => (reel.tick(seconds) ? i : []));
  }
  get areTurning(): boolean {
    return this.all.some(({ isTurning }) => isTurning);
  }
}
