/** Listeners by the type of an event, which may be any text. Where the types are known beforehand, a `Signal` for each is safer. */
export class EventDispatcher<E extends { readonly type: string }> {
  readonly #listeners = new Map<string, Set<(event: E) => void>>();

  addEventListener(type: string, listener: (event: E) => void): void {
    const listeners = this.#listeners.get(type) ?? new Set();
    this.#listeners.set(type, listeners.add(listener));
  }
  removeEventListener(type: string, listener: (event: E) => void): void {
    this.#listeners.get(type)?.delete(listener);
  }
  hasEventListener(type: string): boolean {
    return !!this.#listeners.get(type)?.size;
  }
  /** False for a type that nobody has ever listened to. */
  dispatchEvent(event: E): boolean {
    const listeners = this.#listeners.get(event.type);
    for (const listener of new Set(listeners)) listener(event);
    return listeners !== undefined;
  }
}
