/** A storage that forgets everything with the page: for tests, and for browsers that keep nothing in private windows. */
export class StorageStub implements Storage {
  readonly #texts = new Map<string, string>();

  get length(): number {
    return this.#texts.size;
  }
  key(index: number): string | null {
    return [...this.#texts.keys()][index] ?? null;
  }
  getItem(key: string): string | null {
    return this.#texts.get(String(key)) ?? null;
  }
  setItem(key: string, value: string): void {
    this.#texts.set(String(key), String(value));
  }
  removeItem(key: string): void {
    this.#texts.delete(String(key));
  }
  clear(): void {
    this.#texts.clear();
  }
}

/** The browser's storage. Where there is none, or it is forbidden, one in memory takes its place for the whole page. */
export function deviceStorage(): Storage {
  try {
    if (localStorage) return localStorage;
  } catch {
    // Some browsers throw at the mere question.
  }
  Object.defineProperty(globalThis, 'localStorage', { value: new StorageStub(), configurable: true });
  return localStorage;
}
