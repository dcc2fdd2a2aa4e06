const stepTimeout = 150; // s
/** Seconds that one update counts at most: a player who looks at something else meanwhile must not lose the machine. */
const longestUpdate = 0.2;

/** Tells once when a machine's loading has made no progress for too long. */
export class LoadingStepTimeout {
  #waited = 0;
  #progress = 0;
  #last: number | undefined;
  #timedOut: ((message: string) => void) | undefined;

  constructor(
    timedOut: (message: string) => void,
    private readonly now: () => number = () => performance.now() / 1000,
  ) {
    this.#timedOut = timedOut;
  }

  /** In percent. */
  set progress(percentage: number) {
    this.#progress = percentage;
    this.#waited = 0;
  }

  /** Called in every frame. */
  update(): void {
    const now = this.now();
    if (this.#last !== undefined) this.#waited += Math.min(now - this.#last, longestUpdate);
    this.#last = now;
    if (this.#waited <= stepTimeout) return;
    this.#timedOut?.(`Timeout exceeded at loading step by ${this.#progress}%`);
    this.destroy();
  }

  destroy(): void {
    this.#timedOut = undefined;
  }
}
