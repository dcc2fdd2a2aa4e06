import type { Life } from '../runtime/life.ts';
import { Signal } from '../runtime/signal.ts';

/** Things that features add to the lobby. Each stays as long as whoever has put it there last. */
export class Contributions<T extends { readonly id: string }> {
  readonly changed = new Signal();
  readonly #things = new Map<string, { readonly thing: T; readonly owner: Life }>();

  get all(): readonly T[] {
    return Array.from(this.#things.values(), ({ thing }) => thing);
  }
  get(id: string): T | undefined {
    return this.#things.get(id)?.thing;
  }

  /** Adds a thing, or takes the place of the one with the same id. */
  put(owner: Life, thing: T): void {
    const before = this.#things.get(thing.id);
    this.#things.set(thing.id, { thing, owner });
    this.changed.emit();
    if (before?.owner === owner) return;
    owner.own(() => {
      if (this.#things.get(thing.id)?.owner !== owner) return;
      this.#things.delete(thing.id);
      this.changed.emit();
    });
  }
}
