import type { Host } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { wallet } from '../../runtime/wallet.ts';

/** Milliseconds between the questions whether the server has paid, and how often it is asked. */
const [askAgain, questions] = [900, 3];

/** What a team game pays. The server does so when the game ends; the balance waits until the player has read it. */
export class Payout {
  readonly #purse;
  #before = 0;
  #release: Undo | undefined;

  constructor(private readonly host: Host) {
    this.#purse = host.get(wallet);
    host.own(() => this.release());
  }

  /** From now on, what comes is the game's: some servers pay in its middle. */
  hold(): void {
    this.#before = this.#purse.status.balance;
    this.#release = this.#purse.hold();
  }

  /** The coins that the game has brought. `isDue`: it has brought some, even if the server has not paid yet. */
  async coins(isDue: boolean): Promise<number> {
    for (let asked = 1; ; asked++) {
      await this.host.attempt(this.#purse.updateScores());
      const coins = this.#purse.status.balance - this.#before;
      if (coins > 0 || !isDue || asked === questions) return Math.max(0, coins);
      await this.host.delay(askAgain);
    }
  }

  release(): void {
    this.#release?.();
    this.#release = undefined;
  }
}
