import { Signal } from '../../runtime/signal.ts';
import type { Cell, Grid } from '../answer.ts';
import type { Stops } from '../screen.ts';
import { Reel, startMs } from './reel.ts';

/** How a field spins: cells a second, ms between the reels' starts and stops, and until the first one may stop. */
export interface Pace {
  readonly speed: number;
  readonly startsApart: number;
  readonly stopsApart: number;
  readonly shortest: number;
}
export const paces = {
  regular: { speed: 20, startsApart: 50, stopsApart: 200, shortest: 600 },
  auto: { speed: 22, startsApart: 40, stopsApart: 160, shortest: 500 },
  freeSpins: { speed: 20, startsApart: 50, stopsApart: 200, shortest: 600 },
  fast: { speed: 28, startsApart: 15, stopsApart: 80, shortest: 300 },
} as const satisfies Record<string, Pace>;
const hurried = { stopsApart: 30, shortest: 300 };

const atOnce: Stops = { slow: [], together: false };
const exciting = { ms: 1000, faster: 1.3 };

/** The reels of one game field. Whoever draws them looks at `all` and `lit` after each `tick`. */
export class Reels {
  readonly all: readonly Reel[];
  /** Reels that make the player wait right now. */
  readonly lit = new Set<number>();
  /** A reel is at its lowest point: this is when it sounds. */
  readonly bounced = new Signal<number>();
  #pace: Pace = paces.regular;
  #spun = 0; // ms
  #atFullSpeed = 0; // ms until all reels are
  /** What the reels stop on. */
  result: Grid = [];
  #stops = atOnce;
  #isHurried = false;
  #left: readonly number[] = []; // reels that still have to be stopped
  #wait = 0; // ms until the next one may be

  constructor(reels: number, rows: number) {
    this.all = Array.from({ length: reels }, () => new Reel(rows));
  }

  get stand(): boolean {
    return this.all.every((reel) => reel.stands);
  }

  show(icons: Grid): void {
    this.#left = [];
    this.lit.clear();
    this.all.forEach((reel, i) => reel.show(icons[i]!));
  }

  /** After a win: these cells go, what is above them falls down, and `icons` is what then stands there. */
  collapse(gone: readonly Pick<Cell, 'reel' | 'line'>[], icons: Grid): void {
    if (!this.stand || icons.length !== this.all.length)
      throw new Error(`${this.all.length} reels can't collapse to ${icons.length}${this.stand ? '' : ' while they spin'}.`);
    this.all.forEach((reel, i) => {
      const rows = gone.flatMap((cell) => (cell.reel === i ? cell.line : []));
      if (rows.length) reel.collapse(rows, icons[i]!);
    });
  }

  /** The icons on the strips run past until `stop`. */
  spin(pace: Pace, strips: Grid): void {
    this.#pace = pace;
    this.#spun = 0;
    this.#atFullSpeed = pace.startsApart * (this.all.length - 1) + startMs;
    this.#isHurried = false;
    this.all.forEach((reel, i) => {
      reel.strip = strips[i] ?? [];
      reel.spin(pace.speed, i * pace.startsApart);
    });
  }

  stop(icons: Grid, stops: Stops = atOnce): void {
    this.result = icons;
    this.#stops = this.#isHurried ? { ...atOnce, order: stops.order } : stops;
    this.#left = stops.order ?? [...this.all.keys()];
    this.#wait = Math.max(this.#pace.shortest, this.#atFullSpeed) - this.#spun;
  }

  /** The player has seen enough: all that run come down, hardly one after the other. */
  hurry(): void {
    this.#isHurried = true;
    this.#stops = { ...atOnce, order: this.#stops.order };
    this.#wait = Math.min(this.#wait, this.#atFullSpeed - this.#spun);
    this.#pace = { ...this.#pace, ...hurried };
    this.lit.clear();
  }

  tick(ms: number): void {
    this.#spun += ms;
    this.#wait -= ms;
    while (this.#left.length && this.#wait <= 0) if (!this.#stopNext()) break;
    for (const reel of this.all) if (!reel.stands) reel.tick(ms);
  }

  /** Tells the next reel to stop, or leaves it running while there is something to wait for. */
  #stopNext(): boolean {
    const { slow, together, order = [...this.all.keys()] } = this.#stops;
    const [next, ...left] = this.#left as [number, ...number[]];
    const reel = this.all[next]!;
    const before = order[order.indexOf(next) - 1];
    if (!this.lit.has(next) && slow.some((each) => each === next || each === before)) {
      if (before !== undefined && !this.all[before]!.stands) {
        this.#wait = 0;
        return false;
      }
      if (slow.includes(next)) {
        for (const each of together ? slow : [next]) {
          this.lit.add(each);
          this.all[each]!.hurry(this.#pace.speed * exciting.faster);
        }
        this.#wait = exciting.ms;
        return false;
      }
    }
    const bounced = () => this.bounced.emit(next);
    reel.stopOn(this.result[next]!, bounced, () => this.lit.delete(next));
    this.#left = left;
    this.#wait += this.#pace.stopsApart;
    return true;
  }
}
