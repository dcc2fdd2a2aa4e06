import type { Host } from '../../../../runtime/host.ts';
import { log } from '../log.ts';

/**
 * Turns something over at intervals. A pause keeps what is left of the interval:
 *
 *   start ──interval──▶ turn ──interval──▶ turn … pause ──resume──▶ rest of the interval ──▶ turn
 */
export class Rotation {
  #isWanted = false;
  #left: number;
  #since = 0;
  #running: Host | undefined;
  #isCovered = false;

  constructor(
    private readonly host: Host,
    private readonly intervalMs: number,
    private readonly turn: (host: Host) => Promise<unknown>,
  ) {
    this.#left = intervalMs;
  }

  /** Something stands over the icon that belongs to what it shows now. */
  get isCovered(): boolean {
    return this.#isCovered;
  }
  set isCovered(isCovered: boolean) {
    this.#isCovered = isCovered;
    if (!isCovered) this.resume();
  }

  start(): void {
    if (this.#isWanted) return;
    this.#isWanted = true;
    if (this.#isCovered) log.info('MachineIcon: rotation suppressed (tooltip open)');
    else this.resume();
  }
  stop(): void {
    this.#isWanted = false;
    this.pause();
    this.#left = this.intervalMs;
  }

  /** It has been turned by hand: the next turn comes a whole interval later. */
  restart(): void {
    this.pause();
    this.#left = this.intervalMs;
    this.resume();
  }

  pause(): void {
    if (!this.#running) return;
    this.#running.end();
    this.#running = undefined;
    this.#left = Math.max(0, this.#left - (performance.now() - this.#since));
  }
  resume(): void {
    if (!this.#isWanted || this.#running) return;
    if (this.#isCovered) return log.info('MachineIcon: start suppressed (tooltip open)');
    this.#running = this.host.child();
    this.#running.start(async (me) => {
      for (;;) {
        this.#since = performance.now();
        await me.delay(this.#left);
        this.#left = this.intervalMs;
        if (this.#isCovered) log.info('MachineIcon: timer expired but tooltip open');
        else await this.turn(me);
      }
    });
  }
}
