/** Measures how often something happens, such as frames in a second. */
export class SamplingMeter {
  /** The shortest time over which it measures. */
  measureIntervalInTicks = 100;
  /** The rate that was measured last. */
  samplesPerInterval = 0;
  #samples = 0;
  #ticks = 0;

  /** The rate counts by so many ticks: 1000 for a second of milliseconds. */
  constructor(readonly intervalInTicks: number) {}

  /** It has happened again, so long after the last time. Answers whether there is a new rate. */
  sample(ticks: number): boolean {
    this.#samples++;
    this.#ticks += ticks;
    if (this.#ticks < this.measureIntervalInTicks) return false;
    this.samplesPerInterval = (this.#samples * this.intervalInTicks) / (this.#ticks || 1);
    this.#samples = this.#ticks = 0;
    return true;
  }
}
