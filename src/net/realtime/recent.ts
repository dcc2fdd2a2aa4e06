/** Knows the last so many ids. */
export class Recent {
  readonly #ids = new Set<string>();
  /** A ring. To find the oldest in the set would take longer with each that has gone. */
  readonly #order: string[] = [];
  #next = 0;

  constructor(private readonly capacity: number) {}

  /** Remembers the id; false if it was known. */
  add(id: string): boolean {
    if (this.#ids.has(id)) return false;
    this.#ids.delete(this.#order[this.#next]!);
    this.#ids.add(id);
    this.#order[this.#next] = id;
    this.#next = (this.#next + 1) % this.capacity;
    return true;
  }
}
