import type { Disposable } from '../../runtime/signal.ts';

/** Who hears the back button: only the last who listens. */
export class NavigationStack {
  readonly #listeners = new Set<{ readonly pressed: () => void }>();

  register(pressed: () => void): Disposable {
    const listener = { pressed };
    this.#listeners.add(listener);
    return { dispose: () => void this.#listeners.delete(listener) };
  }

  /** False when nobody listens: the player wants to leave the game. */
  press(): boolean {
    const last = [...this.#listeners].at(-1);
    last?.pressed();
    return last !== undefined;
  }
}
