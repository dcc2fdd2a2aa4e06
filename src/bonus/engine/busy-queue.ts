/** One step at a time; what comes meanwhile waits in its order. Whoever ends a step asks `proceed()` for the next. */
export class BusyQueue<S> {
  isStopped = false;
  #isBusy = false;
  #waiting: S[] = [];

  /** The step that is to run now, if any. */
  proceed(step?: S): S | undefined {
    if (this.isStopped) return undefined;
    if (step !== undefined && this.#isBusy) return void this.enqueue(step);
    const next = step ?? this.#waiting.shift();
    this.#isBusy = next !== undefined;
    return next;
  }

  enqueue(...steps: readonly S[]): void {
    this.#waiting.push(...steps);
  }

  clear(): void {
    this.#waiting = [];
    this.#isBusy = false;
  }
}
