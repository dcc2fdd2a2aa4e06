/**
 * Gathers pieces of text in an array and joins them when the text is asked for, with line endings
 * chosen by number. A replaceable class stands behind the pool, which makes a new builder at each
 * call.
 */
export const LineEnding = { None: 0, CR: 1, LF: 2, CRLF: 3 } as const;
export type LineEnding = (typeof LineEnding)[keyof typeof LineEnding];

/**
 * The order must follow the numbers of `LineEnding`: CRLF is 3 and finds the fourth entry.
 */
const lineEndings = ['', '\r', '\n', '\r\n'];

export function getLineEnding(kind: LineEnding): string {
  const ending = lineEndings[kind];
  if (ending === undefined) throw new Error('Unknown line ending is provided.');
  return ending;
}

/** Joins its parts once, at the end. */
export class ArrayJoinStringBuilder {
  readonly #parts: string[] = [];
  readonly #ending: string;

  constructor(readonly lineEnding: LineEnding = LineEnding.LF) {
    this.#ending = getLineEnding(lineEnding);
  }

  append(value: string | undefined): void {
    // Undefined and empty text add nothing, so with `LineEnding.None` a line leaves no trace of
    // its end.
    if (value) this.#parts.push(value);
  }
  appendLine(value: string | undefined): void {
    this.append(value);
    this.append(this.#ending);
  }
  toString(): string {
    return this.#parts.join('');
  }
}

type StringBuilder = Pick<ArrayJoinStringBuilder, 'append' | 'appendLine' | 'toString'>;
let builderKind: new () => StringBuilder = ArrayJoinStringBuilder;

/** Gives builders of one kind. They are not used again. */
export const FixedStringBuilderPool = {
  set stringBuilder(kind: new () => StringBuilder) {
    // Counts for later calls of `get`; builders already given out stay as they are.
    builderKind = kind;
  },
  get: (): StringBuilder => new builderKind(),
  return(_: StringBuilder): void {},
};
