import { newId } from '../base/bytes.ts';
import type { Fields } from './events.ts';

/**
 * What ties events together. `const contexts = host.get(EventContexts)`, and then
 * `logEvent('LOBBY_SHOWN', { ...contexts.funnel('loading'), ...contexts.timer('loading') })`
 * says to which walk through the game the event belongs, and how long that has taken so far.
 */
export class EventContexts {
  readonly #funnels = new Map<string, Fields>();
  readonly #timers = new Map<string, number>();

  /** Under this name from now on: another key, or a value that somebody else has made. */
  setFunnel(name: string, funnel: Fields): void {
    this.#funnels.set(name, funnel);
  }
  funnel(name: string): Fields {
    const funnel = this.#funnels.get(name) ?? { funnel_id: newId() };
    this.#funnels.set(name, funnel);
    return funnel;
  }

  /** `elapsed`: ms that somebody else has counted before. */
  startTimer(name: string, elapsed = 0): void {
    this.#timers.set(name, performance.now() - elapsed);
  }
  timer(name: string): Fields {
    const now = performance.now();
    return { time_elapsed_ms: String(Math.round(now - (this.#timers.get(name) ?? now))) };
  }
}
