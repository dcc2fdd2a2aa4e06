import type { Signal } from '../runtime/signal.ts';

/** How long something takes, in milliseconds. -1 stands for what is not known yet. */
export class TimingMeasurement {
  /** Since 1970. */
  startTime = -1;
  duration = -1;

  constructor(
    readonly name: string,
    private readonly stopped?: Signal<TimingMeasurement>,
  ) {}

  start(): void {
    this.startTime = Date.now();
  }
  /** Only the first time counts. */
  stop(): void {
    if (this.duration !== -1) return;
    this.duration = Date.now() - this.startTime;
    this.stopped?.emit(this);
  }
  dispose(): void {
    this.stop();
  }
  toString(): string {
    return `${this.startTime}|${this.duration}`;
  }
}
