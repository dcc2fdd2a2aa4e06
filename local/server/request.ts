export type Fields = Readonly<Record<string, unknown>>;

/** The answer is no, for a reason that the asker may read. */
export class Denied extends Error {
  constructor(
    readonly status: number,
    reason: string,
    readonly code = status,
    /** More fields of the answer. */
    readonly beside: object = {},
  ) {
    super(reason);
  }
}

/** A refusal in a form that shows its code to every kind of reader. */
export const refusal = (code: number, errorDescription: string, beside: object = {}) =>
  JSON.stringify({ ...beside, errorCode: code, errorDescription, code, error: { code }, service: { code } });

/** Requests name what they want, and some name "constructor". */
export const own = <T>(table: Readonly<Record<string, T>>, name: string): T | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;
