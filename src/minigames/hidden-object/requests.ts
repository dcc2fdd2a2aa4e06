import { Signal } from '../../runtime/signal.ts';

/** The requests of a round, one after the other. One that fails drops those behind it, since they build on it. */
export class RequestQueue {
  readonly onError = new Signal();
  #tasks: (() => Promise<boolean>)[] = [];
  #run: Promise<boolean> = Promise.resolve(true);

  add(task: () => Promise<boolean>): void {
    this.#tasks.push(task);
    if (this.#tasks.length === 1) this.#run = this.#process();
  }

  /** True when all have gone well. After a failure it stays false until the next one is added. */
  wait(): Promise<boolean> {
    return this.#run;
  }

  async #process(): Promise<boolean> {
    while (this.#tasks.length > 0) {
      const isDone = await this.#tasks[0]!().catch(() => false);
      if (!isDone) {
        this.#tasks = [];
        this.onError.emit();
        return false;
      }
      this.#tasks.shift();
    }
    return true;
  }
}
