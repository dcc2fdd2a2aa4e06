const mostLetters = 4_000_000;

/** The latest of what clients have sent, for tests to look at. Kept as texts, so that its size is known and has a limit. */
export class Latest<T> {
  readonly #texts: string[] = [];
  #letters = 0;

  constructor(private readonly most: number) {}

  add(entry: T): void {
    const text = JSON.stringify(entry);
    this.#texts.push(text);
    this.#letters += text.length;
    while (this.#texts.length > this.most || this.#letters > mostLetters) this.#letters -= this.#texts.shift()!.length;
  }

  /** Oldest first. */
  all(): T[] {
    return this.#texts.map((text) => JSON.parse(text) as T);
  }
}
