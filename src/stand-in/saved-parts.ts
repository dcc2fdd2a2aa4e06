/**
 * What is new in some parts: a name, and then places with their new values, until the next name. Where a part has another shape
 * than before, it comes as a whole: `['chase', 7, 250, 9, true, 'cards', whole, { … }]`.
 */
export type Changes = unknown[];
const whole = -1;

/** A part that a request has used. With `records` it has changed these records within it at most. */
export type MaybeChanged = readonly [name: string, part: unknown, records?: readonly object[] | undefined, ...rest: unknown[]];

/** Plain data laid flat, in the order of its text: keys, values, and where lists and records begin and end. */
type Flat = unknown[];
const [list, record, end] = [Symbol('list'), Symbol('record'), Symbol('end')];

/**
 * What is kept of one player, as it was saved last. A spin touches fifty parts and mostly moves a counter in each:
 * to find and write these counters takes a fraction of the time that all texts would.
 */
export class SavedParts {
  /** A text until somebody asks for the part. */
  readonly #parts = new Map<string, Flat | string>();
  readonly #changed = new Set<string>();
  /** Where the records begin that were touched, by part. They stay there until the part is used as a whole. */
  readonly #places = new Map<string, WeakMap<object, number>>();

  /** As it came from the file. */
  load(name: string, text: string): void {
    this.#parts.set(name, text);
  }

  /** A copy. */
  read(name: string): unknown {
    const flat = this.#flat(name);
    return flat && new Reader(flat).next();
  }

  /** What is new in the player's own fields, which are saved like a part, and in their parts. */
  changes(own: object, parts: Iterable<MaybeChanged>): Changes {
    found = 0;
    this.#compare('player', own);
    for (const [name, part, records] of parts) this.#compare(name, part, records);
    return changes.slice(0, found);
  }

  #compare(name: string, part: unknown, records?: readonly object[]): void {
    const flat = this.#flat(name);
    const before = found;
    changes[found++] = name;
    at = 0;
    const hasShape = flat && (records ? records.every((record) => this.#followWithin(name, part, record, flat)) : follow(part, flat));
    if (!records || !hasShape) this.#places.delete(name);
    if (!hasShape) {
      found = before + 3;
      changes[before + 1] = whole;
      changes[before + 2] = part;
    } else if (found === before + 1) found = before;
  }

  #followWithin(name: string, part: unknown, record: object, flat: Flat): boolean {
    const places = this.#places.get(name) ?? new WeakMap<object, number>();
    this.#places.set(name, places);
    at = places.get(record) ?? 0;
    if (at === 0) seek(record, part);
    places.set(record, at);
    return follow(record, flat);
  }

  apply(changes: Changes): void {
    for (let i = 0; i < changes.length;) {
      const name = changes[i++] as string;
      const flat = changes[i] === whole ? [] : this.#flat(name)!;
      if (changes[i] === whole) {
        layFlat(changes[i + 1], flat);
        this.#parts.set(name, flat);
        i += 2;
      }
      for (; typeof changes[i] === 'number'; i += 2) flat[changes[i] as number] = changes[i + 1];
      this.#changed.add(name);
    }
  }

  /** The names and texts of all parts that have changed since this was asked last. */
  takeChanged(): (readonly [name: string, text: string])[] {
    const texts = Array.from(this.#changed, (name) => [name, JSON.stringify(this.read(name))] as const);
    this.#changed.clear();
    return texts;
  }

  #flat(name: string): Flat | undefined {
    const known = this.#parts.get(name);
    if (typeof known !== 'string') return known;
    const flat: Flat = [];
    layFlat(JSON.parse(known), flat);
    this.#parts.set(name, flat);
    return flat;
  }
}

/** What JSON would make of something that is no list and no record. */
const written = (value: unknown) => (typeof value === 'number' && !Number.isFinite(value) ? null : (value ?? null));

function layFlat(value: unknown, flat: Flat): void {
  if (typeof value !== 'object' || value === null) return void flat.push(written(value));
  if ('toJSON' in value) return layFlat(JSON.parse(JSON.stringify(value)), flat);
  flat.push(Array.isArray(value) ? list : record);
  if (Array.isArray(value)) for (const entry of value) layFlat(entry, flat);
  else
    for (const key in value) {
      const field = (value as Record<string, unknown>)[key];
      if (field === undefined || typeof field === 'function') continue;
      flat.push(key);
      layFlat(field, flat);
    }
  flat.push(end);
}

/** Where `follow` is. */
let at = 0;
/** What it has found since. One list for all requests: a new one each time would have to grow anew. */
const changes: Changes = [];
let found = 0;

/** Whether the data still has the shape that is laid flat. Values that are new go into `changes` with their places. */
function follow(value: unknown, flat: Flat): boolean {
  const before = flat[at++];
  if (value === before) return true;
  if (typeof value !== 'object' || value === null) {
    if (typeof before === 'symbol') return false;
    const now = written(value);
    if (now !== before) {
      changes[found++] = at - 1;
      changes[found++] = now;
    }
    return true;
  }
  if (Array.isArray(value)) {
    if (before !== list) return false;
    for (let i = 0; i < value.length; i++)
      if (value[i] === flat[at]) at++;
      else if (!follow(value[i], flat)) return false;
    return flat[at++] === end;
  }
  if (before !== record) return false;
  for (const key in value) {
    const field = (value as Record<string, unknown>)[key];
    if (field === undefined) continue;
    if (flat[at++] !== key) return false;
    if (field === flat[at]) at++;
    else if (!follow(field, flat)) return false;
  }
  return flat[at++] === end;
}

/** Goes through data as it lies flat until `at` is where the record begins, or beyond the end if it isn't there. */
function seek(record: object, value: unknown): boolean {
  if (value === record) return true;
  at++;
  if (typeof value !== 'object' || value === null) return false;
  if (Array.isArray(value)) {
    for (const entry of value) if (seek(record, entry)) return true;
  } else
    for (const key in value) {
      const field = (value as Record<string, unknown>)[key];
      if (field === undefined || typeof field === 'function') continue;
      at++;
      if (seek(record, field)) return true;
    }
  at++;
  return false;
}

/** Makes the data again that was laid flat. */
class Reader {
  #at = 0;

  constructor(private readonly flat: Flat) {}

  next(): unknown {
    const value = this.flat[this.#at++];
    if (value === list) return this.#untilEnd(() => this.next());
    if (value === record) return Object.fromEntries(this.#untilEnd(() => [this.flat[this.#at++] as string, this.next()] as const));
    return value;
  }

  #untilEnd<T>(read: () => T): T[] {
    const all: T[] = [];
    while (this.flat[this.#at] !== end) all.push(read());
    this.#at++;
    return all;
  }
}
