/*
 * Keeps HTTP headers in two forms: the public map has names and values as given, for sending, and
 * a private index has both in lower case, for comparing. `add` writes to the two together, so they
 * agree only while changes go through it; a value set directly on the map would not be found by
 * the lookups that use the index.
 */
import { Arg } from '../arguments.ts';

/** The names that the client itself knows. */
export const header = {
  UserAgent: { Key: 'user-agent' },
  CacheControl: { Key: 'cache-control' },
  Accept: { Key: 'accept' },
  ContentType: { Key: 'content-type' },
  ContentEncoding: { Key: 'content-encoding' },
  AcceptEncoding: { Key: 'accept-encoding' },
} as const;

type Values = readonly string[];
const lowered = (values: Values): Values => values.map((value) => value.toLowerCase());

/** Headers leave as they were added, and are found without regard to case. */
export class HttpHeaders {
  readonly #index = new Map<string, Values>();

  constructor(readonly entries = new Map<string, Values>()) {
    // The given map is kept and not copied, so later additions show in the caller's map too.
    for (const [name, values] of entries) this.#index.set(name.toLowerCase(), lowered(values));
  }

  get(headerName: string): Values {
    Arg.notNullOrWhitespace(headerName, 'headerName');
    const wanted = headerName.toLowerCase();
    // The index has lost the case of the values, so this walks the original entries. A missing
    // header gives an empty list.
    return Array.from(this.entries).find(([name]) => name.toLowerCase() === wanted)?.[1] ?? [];
  }
  getLowered(headerName: string): Values {
    Arg.notNullOrWhitespace(headerName, 'headerName');
    return this.#index.get(headerName.toLowerCase()) ?? [];
  }
  /** Replaces what this very name had. */
  add(headerName: string, headerValue: string | Values): void {
    Arg.notNullOrUndefined(headerName, 'headerName');
    Arg.notNullOrUndefined(headerValue, 'headerValue');
    const values = typeof headerValue === 'string' ? [headerValue] : headerValue;
    this.entries.set(headerName, values);
    this.#index.set(headerName.toLowerCase(), lowered(values));
  }
  addMany(headers: Iterable<readonly [name: string, value: string | Values]>): void {
    Arg.notNullOrUndefined(headers, 'headers');
    for (const [name, value] of headers) this.add(name, value);
  }
  contains(headerName: string): boolean {
    Arg.notNullOrWhitespace(headerName, 'headerName');
    return this.#index.has(headerName.toLowerCase());
  }
  containsPartialValue(headerName: string, subString: string): boolean {
    const values = this.getLowered(headerName);
    Arg.notNullOrWhitespace(subString, 'subString');
    // The values are lowered already; lowering the sought part as well lets 'JSON' be found in
    // 'application/json'.
    return values.some((value) => value.includes(subString.toLowerCase()));
  }
}
