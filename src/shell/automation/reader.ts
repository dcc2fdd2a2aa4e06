/** Readers take a text apart from left to right. Small ones are put together to larger ones, up to a whole language. */
export type Reader<T> = (text: string, at: number) => Reading<T>;

interface Reading<T> {
  readonly found?: { readonly value: T; readonly end: number };
  /** Why it has found nothing, or where it could have gone on. */
  readonly expected: readonly Expected[];
}
interface Expected {
  readonly tokenName: string;
  readonly position: number;
}

/** Nobody can read the text beyond this position. */
export class ExpectedException extends Error {
  override name = 'ExpectedException';
  readonly position: number;

  constructor(expected: readonly Expected[]) {
    const [first, ...others] = [...expected].sort((a, b) => a.position - b.position);
    if (!first) throw new Error('Attempted to create an ExpectedException with an empty expected tokens list');
    const where = (position: number) => (position > first.position ? ` at character ${position}` : '');
    super(`Expected ${first.tokenName}${others.map(({ tokenName, position }) => `, or ${tokenName}${where(position)}`).join('')}`);
    this.position = first.position;
  }
}

/** The whole text, or an `ExpectedException`. */
export function readAll<T>(reader: Reader<T>, text: string): T {
  const start = /^\s*/.exec(text)![0].length;
  const { found, expected } = sequence(reader, end)(text, start);
  if (!found) throw new ExpectedException(furthest(expected));
  return found.value[0];
}
const end: Reader<undefined> = (text, at) =>
  at === text.length ? { found: { value: undefined, end: at }, expected: [] } : { expected: [{ tokenName: 'the end', position: at }] };

/** Up to there the text was right. Each name once. */
function furthest(expected: readonly Expected[]): readonly Expected[] {
  const position = Math.max(...expected.map(({ position }) => position));
  const names = expected.filter((each) => each.position === position).map(({ tokenName }) => tokenName);
  return [...new Set(names)].map((tokenName) => ({ tokenName, position }));
}

/** What the pattern matches, with the blanks behind it. Its first group is the value, if it has one. */
export const token = (tokenName: string, pattern: RegExp): Reader<string> => {
  const sticky = new RegExp(`(?:${pattern.source})\\s*`, 'y');
  return (text, at) => {
    sticky.lastIndex = at;
    const match = sticky.exec(text);
    if (!match) return { expected: [{ tokenName, position: at }] };
    return {
      found: { value: match.slice(1).find((group) => group !== undefined) ?? match[0].trimEnd(), end: sticky.lastIndex },
      expected: [],
    };
  };
};

/** One after the other. */
export const sequence =
  <T extends readonly unknown[]>(...readers: { readonly [K in keyof T]: Reader<T[K]> }): Reader<T> =>
  (text, at) => {
    const values: unknown[] = [];
    const expected: Expected[] = [];
    for (const reader of readers) {
      const reading = reader(text, at);
      expected.push(...reading.expected);
      if (!reading.found) return { expected };
      values.push(reading.found.value);
      at = reading.found.end;
    }
    return { found: { value: values as unknown as T, end: at }, expected };
  };

/** The one that gets furthest; of several, the first. */
export function choice<T>(...readers: readonly Reader<T>[]): Reader<T> {
  if (readers.length === 0) throw new Error('Attempted to create an empty disjunction');
  return (text, at) => {
    const readings = readers.map((reader) => reader(text, at));
    const ends = readings.map(({ found }) => found?.end ?? -1);
    const best = readings[ends.indexOf(Math.max(...ends))]!;
    return best.found ? best : { expected: readings.flatMap(({ expected }) => expected) };
  };
}

/** As often as it comes, also never. */
export const many =
  <T>(reader: Reader<T>): Reader<readonly T[]> =>
  (text, at) => {
    const value: T[] = [];
    for (;;) {
      const { found, expected } = reader(text, at);
      if (!found) return { found: { value, end: at }, expected };
      value.push(found.value);
      at = found.end;
    }
  };

/** What has been read, turned into something else. */
export const as =
  <T, R>(reader: Reader<T>, turn: (value: T) => R): Reader<R> =>
  (text, at) => {
    const { found, expected } = reader(text, at);
    return found ? { found: { value: turn(found.value), end: found.end }, expected } : { expected };
  };
