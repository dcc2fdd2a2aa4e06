import { queryOf } from '../../../runtime/base/uri.ts';

type Value = string | number | boolean;
type Values = Readonly<Record<string, Value>> | ReadonlyMap<string, Value>;
const pairsOf = (values: Values | undefined) => (values instanceof Map ? [...values] : Object.entries(values ?? {})) as [string, Value][];

/** `new UrlBuilder('a/b').withParam('x', 1).getUrl()` is "a/b/?x=1". Parameters keep the order in which they first came. */
export class UrlBuilder {
  readonly #base: string;
  readonly #params = new Map<string, string>();

  constructor(base: string) {
    this.#base = base.endsWith('/') ? base : `${base}/`;
  }

  withParam(key: string, value: Value): this {
    this.#params.set(key, String(value));
    return this;
  }
  /** An empty text counts as nothing, too. */
  withParamIfNotNull(key: string, value: Value | null | undefined): this {
    return value === undefined || value === null || value === '' ? this : this.withParam(key, value);
  }
  withParams(values: Values): this {
    for (const [key, value] of pairsOf(values)) this.withParam(key, value);
    return this;
  }
  withParamsIfNotNull(values: Values | null | undefined): this {
    for (const [key, value] of pairsOf(values ?? undefined)) this.withParamIfNotNull(key, value);
    return this;
  }

  getUrl(): string {
    return this.#params.size === 0 ? this.#base : `${this.#base}?${queryOf(this.#params)}`;
  }
}
