import { facebookSdk, type GraphCall } from './sdk.ts';

interface CacheOptions {
  /** Milliseconds for which an answer counts. */
  readonly keepMs: number;
  /** Of so many questions; the oldest goes first. */
  readonly size: number;
}

/** Answers that the network has given, so that ten screens that show the same friends ask once. */
class ResponseCache {
  readonly #answers = new Map<string, { readonly until: number; readonly answer: Promise<unknown> }>();

  constructor(private readonly options: CacheOptions) {}

  /** What changes something, and what has failed, is not kept. */
  readonly through =
    (call: GraphCall): GraphCall =>
    (path, method, params) => {
      if (method !== 'GET') return call(path, method, params);
      const key = JSON.stringify([path, params]);
      const known = this.#answers.get(key);
      if (known && known.until > Date.now()) return known.answer;
      const asked = { until: Date.now() + this.options.keepMs, answer: call(path, method, params) };
      this.#answers.delete(key);
      this.#answers.set(key, asked);
      asked.answer.catch(() => this.#answers.get(key) === asked && this.#answers.delete(key));
      for (const oldest of this.#answers.keys()) if (this.#answers.size > this.options.size) this.#answers.delete(oldest);
      return asked.answer;
    };

  clear(): void {
    this.#answers.clear();
  }
}

let giveBack: (() => void) | undefined;

/** Puts a cache before the network's servers, in the place of one that is there already. */
export function installGraphApiCache(options: CacheOptions): void {
  giveBack?.();
  giveBack = undefined;
  const owner = facebookSdk();
  if (!owner) return;
  const cache = new ResponseCache(options);
  const { api } = owner;
  owner.api = cache.through((...question) => api.apply(owner, question));
  giveBack = () => {
    cache.clear();
    owner.api = api;
  };
}
