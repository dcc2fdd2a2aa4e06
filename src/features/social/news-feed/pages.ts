import { Signal } from '../../../runtime/signal.ts';

/** On which page of the feed the player is. -1 is none. */
export class NewsFeedPages {
  readonly currentPageChanged = new Signal<number>();
  #current = -1;
  #previous = -1;

  /** `available` tells how many pages from the first on can be shown already. */
  constructor(
    readonly count: number,
    private readonly available: () => number,
  ) {}

  get currentPageIndex(): number {
    return this.#current;
  }
  get previousPageIndex(): number {
    return this.#previous;
  }
  get nextPageIndex(): number {
    return this.#current + 1;
  }

  /** A page that is not there, or not yet, is left out. With `wrap` the first one follows the last. */
  setCurrentPage(index: number, wrap = false): void {
    if (index >= this.available() || index === this.#current || index < 0) return;
    if (index >= this.count && !wrap) return;
    [this.#previous, this.#current] = [this.#current, index < this.count ? index : 0];
    this.currentPageChanged.emit(this.#current);
  }
  changeCurrentPage(delta: number, wrap = false): void {
    this.setCurrentPage(this.#current + delta, wrap);
  }
}
