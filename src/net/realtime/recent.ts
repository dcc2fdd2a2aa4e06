/** Knows the last so many ids. */
export class Recent {
  readonly #ids = new Set<string>();

  constructor(private readonly capacity: number) {}

  /** Remembers the id; false if it was known. */
  add(id: string): boolean {
    if (this.#ids.has(id)) return false;
    if (this.#ids.size === this.capacity) this.#ids.delete(this.#ids.keys().next().value!);
    this.#ids.add(id);
    return true;
  }
}
