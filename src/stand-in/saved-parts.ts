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

/** One part, as it was saved last. */
interface SavedPart {
  /** A text until somebody asks for the part. */
  data: Flat | string;
  /** Since `takeChanged`. */
  isChanged: boolean;
  /** Where the records begin that were touched. They stay there until the part is used as a whole. */
  places?: WeakMap<object, number> | undefined;
}

/**
 * What is kept of one player, as it was saved last. A spin touches fifty parts and mostly moves a counter in each:
 * to find and write these counters takes a fraction of the time that all texts would.
 */
export class SavedParts {
  readonly #parts = new Map<string, SavedPart>();

  /** As it came from the file. */
  load(name: string, text: string): void {
    this.#parts.set(name, { data: text, isChanged: false });
  }

  /** A copy. */
  read(name: string): unknown {
    const saved = this.#parts.get(name);
    return saved && new Reader(flatOf(saved)).next();
  }

  /** What is new in the player's own fields, which are saved like a part, and in their parts. */
  changes(own: object, parts: Iterable<MaybeChanged>): Changes {
    found = 0;
    this.#compare('player', own);
    for (const [name, part, records] of parts) this.#compare(name, part, records);
    return changes.slice(0, found);
  }

  #compare(name: string, part: unknown, records?: readonly object[]): void {
    const saved = this.#parts.get(name);
    const before = found;
    changes[found++] = name;
    if (saved && (records ? followWithin(saved, part, records) : followAll(saved, part))) {
      if (found === before + 1) found = before;
      return;
    }
    if (saved) saved.places = undefined;
    found = before + 3;
    changes[before + 1] = whole;
    changes[before + 2] = part;
  }

  apply(changes: Changes): void {
    for (let i = 0; i < changes.length;) {
      const name = changes[i++] as string;
      let saved = this.#parts.get(name);
      if (changes[i] === whole) {
        const flat: Flat = [];
        layFlat(changes[i + 1], flat);
        if (saved) saved.data = flat;
        else this.#parts.set(name, (saved = { data: flat, isChanged: true }));
        i += 2;
      }
      const flat = flatOf(saved!);
      for (; typeof changes[i] === 'number'; i += 2) flat[changes[i] as number] = changes[i + 1];
      saved!.isChanged = true;
    }
  }

  /** The names and texts of all parts that have changed since this was asked last. */
  takeChanged(): (readonly [name: string, text: string])[] {
    const changed = [...this.#parts].filter(([, { isChanged }]) => isChanged);
    return changed.map(([name, saved]) => {
      saved.isChanged = false;
      return [name, JSON.stringify(this.read(name))];
    });
  }
}

function flatOf(saved: SavedPart): Flat {
  if (typeof saved.data !== 'string') return saved.data;
  const flat: Flat = [];
  layFlat(JSON.parse(saved.data), flat);
  return (saved.data = flat);
}

function followAll(saved: SavedPart, part: unknown): boolean {
  saved.places = undefined;
  at = 0;
  return follow(part, flatOf(saved));
}

function followWithin(saved: SavedPart, part: unknown, records: readonly object[]): boolean {
  const flat = flatOf(saved);
  const places = (saved.places ??= new WeakMap());
  for (const record of records) {
    const place = places.get(record);
    at = place ?? 0;
    if (place === undefined) {
      seek(record, part);
      places.set(record, at);
    }
    if (!follow(record, flat)) return false;
  }
  return true;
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
