/** Knows at least the last `count` ids, and forgets them after twice as many. */
export class Recent {
  #now = new Set<string>();
  #before = new Set<string>();

  constructor(private readonly count: number) {}

  /** Remembers the id; false if it was known. */
  add(id: string): boolean {
    if (this.#now.has(id) || this.#before.has(id)) return false;
    this.#now.add(id);
    if (this.#now.size === this.count) [this.#before, this.#now] = [this.#now, new Set()];
    return true;
  }
}
