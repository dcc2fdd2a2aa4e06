import { Gate, type SyncContext } from '../../runtime/turns.ts';

/** Counts who is changing the bonus button. Reminders on the bar wait until nobody is. */
export class PanelDispatcher {
  readonly #gate = new Gate(true);
  #count = 0;

  readonly isFree: SyncContext = (waiting) => this.#gate.wait(waiting);

  /** The bar is busy while the work goes on, and no longer if it fails. */
  async keep<R>(work: () => Promise<R>): Promise<R> {
    this.#count++;
    this.#gate.isOpen = false;
    try {
      return await work();
    } finally {
      if (--this.#count === 0) this.#gate.isOpen = true;
    }
  }
}
