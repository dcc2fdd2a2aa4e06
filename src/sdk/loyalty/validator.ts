/*
 * Turns untyped answers of the server into models with typed getters. A table of rows names, for
 * each getter, a field with a rule of the validator, or a function that reads the part itself;
 * building the model runs the rows at once and throws at the first bad value. The validator is
 * passed down through nested sections and lists, so one version and one clock difference hold for
 * the whole answer and must be set before the parts that depend on them are read.
 */
import { StatusIds } from './constants.ts';
import { LoyaltyError } from './events.ts';

/** A part of an answer, as it came. */
export type Source = Readonly<Record<string, unknown>>;

/** A value that is 1, in whatever form the server writes it. */
export const isOne = (value: unknown): boolean => value === true || value === 1 || (typeof value === 'string' && Number(value) === 1);

/**
 * Booleans count as 1 and 0. Null, objects and the empty string become NaN instead of the 0 that
 * Number would make of null or '', so a missing value is not taken for zero.
 */
function toNumber(value: unknown): number {
  const isNumeric = typeof value === 'number' || typeof value === 'boolean' || (typeof value === 'string' && value !== '');
  return isNumeric ? Number(value) : Number.NaN;
}

/** How the parts of one answer are read, and what they share: the version of the answer, and the server's clock. Times are seconds. */
export class ModelValidator {
  #version = '1.0';
  #serverClientTimeDiff = 0;

  constructor(version?: string | number, serverClientTimeDiff = 0) {
    this.setAPIVersion(version || '1.0');
    this.#serverClientTimeDiff = serverClientTimeDiff;
  }

  getAPIVersion(): string {
    return this.#version;
  }
  setAPIVersion(version: string | number): void {
    // A whole number gets its decimal back, 1 becoming '1.0', because isObsoleteAPI compares
    // texts. A text is kept as it is.
    this.#version = Number.isInteger(version) ? Number(version).toFixed(1) : String(version);
  }
  isObsoleteAPI(): boolean {
    return this.#version === '1.0' || this.#version === '1.1';
  }
  getMaxStatusId(): number {
    return this.isObsoleteAPI() ? StatusIds.ROYAL_DIAMOND : StatusIds.BLACK_DIAMOND;
  }

  getCurrentTimestamp(): number {
    return Math.floor(Date.now() / 1000);
  }
  getCurrentTimestampOnServer(): number {
    // The difference is client minus server: if the client's clock shows 1000 while the server's
    // shows 940, it is 60, and 1000 - 60 gives 940 again.
    return this.getCurrentTimestamp() - this.#serverClientTimeDiff;
  }
  setCurrentServerTime(time: number): void {
    this.#serverClientTimeDiff = this.getCurrentTimestamp() - time;
  }
  getServerClientTimeDiff(): number {
    return this.#serverClientTimeDiff;
  }
  setServerClientTimeDiff(seconds: number): void {
    this.#serverClientTimeDiff = seconds;
  }
  toClientTimestampField(source: Source, key: string): number {
    // The other way round: a server time of 940 with a difference of 60 is 1000 on the client's
    // clock.
    return this.notNegativeIntegerField(source, key) + this.#serverClientTimeDiff;
  }

  error(key: string, reason: string): never {
    throw new LoyaltyError(`${key} validation failed (expected ${reason}).`);
  }
  assert<T>(condition: T, message = 'Expected true value during assertion.'): T {
    if (!condition) throw new LoyaltyError(message);
    return condition;
  }
  notNull<T>(value: T, label = 'value'): NonNullable<T> {
    // Only null and undefined fail; 0, false and an empty string pass.
    return value ?? this.error(label, 'not null');
  }

  existField(source: Source, key: string): unknown {
    return this.notNull(source[key], key);
  }
  existStringField(source: Source, key: string): string {
    const value = this.existField(source, key);
    // Other types are converted, not refused: 5 gives '5', and an object or a list gives its JSON.
    return typeof value === 'object' ? JSON.stringify(value) : String(value);
  }
  notEmptyString(source: Source, key: string): string {
    return this.existStringField(source, key) || this.error(key, 'not empty string');
  }
  numberField(source: Source, key: string): number {
    const value = toNumber(source[key]);
    // Refuses infinite values as well as NaN, so the stricter rules built on this one can compare
    // without checking again.
    return Number.isFinite(value) ? value : this.error(key, 'number field');
  }
  notNegativeNumberField(source: Source, key: string): number {
    const value = this.numberField(source, key);
    return value >= 0 ? value : this.error(key, 'not negative number');
  }
  integerField(source: Source, key: string): number {
    const value = this.numberField(source, key);
    return Number.isInteger(value) ? value : this.error(key, 'integer number');
  }
  notNegativeIntegerField(source: Source, key: string): number {
    const value = this.integerField(source, key);
    return value >= 0 ? value : this.error(key, 'not negative integer');
  }
  statusIdField(source: Source, key: string): number {
    // The upper limit depends on the version, so the same id may pass for a newer answer and fail
    // for an old one.
    const [value, highest] = [this.integerField(source, key), this.getMaxStatusId()];
    return value >= StatusIds.BRONZE && value <= highest ? value : this.error(key, `status id [1, ${highest}]`);
  }
}

/**
 * These names are used to call the validator's methods, so each must match a method that takes a
 * source and a key.
 */
type Rule =
  | 'existField'
  | 'existStringField'
  | 'notEmptyString'
  | 'numberField'
  | 'notNegativeNumberField'
  | 'notNegativeIntegerField'
  | 'statusIdField';
type Read<T = unknown> = (source: Source, validator: ModelValidator) => T;
type Rows = Readonly<Record<string, readonly [key: string, rule: Rule] | Read>>;
/**
 * A row with a rule takes the type that the rule's method returns, a function its own result:
 * 'notNegativeNumberField' makes the getter give a number.
 */
type ValueOf<Row> = Row extends readonly [string, infer R extends Rule]
  ? ReturnType<ModelValidator[R]>
  : Row extends Read<infer T>
    ? T
    : never;
type Values<R extends Rows> = { -readonly [K in keyof R]: ValueOf<R[K]> };

export type Model<R extends Rows> = { readonly [K in keyof R]: () => ValueOf<R[K]> } & { readonly values: Values<R> };
export type ModelClass<T> = new (source: unknown, validator: ModelValidator) => T;

/**
 * A part of an answer, by its getters. The rows are read from above, and the first that is not as it should be fails the part:
 * `model('appRewardsObj', { getPoints: ['points', 'notNegativeNumberField'] })`. The label names the part in that error.
 */
export function model<const R extends Rows>(label: string, rows: R): ModelClass<Model<R>> {
  return class {
    readonly values: Record<string, unknown> = {};

    constructor(source: unknown, validator: ModelValidator) {
      const part = validator.notNull(source, label) as Source;
      // Rows run in the order they are written, so with several bad fields the error names the
      // first in the table.
      for (const [getter, row] of Object.entries(rows)) {
        this.values[getter] = typeof row === 'function' ? row(part, validator) : validator[row[1]](part, row[0]);
        // The getter is put on the instance and hides a method of the same name in a subclass, so
        // overriding a row that way has no effect. It looks into values at each call, so a value
        // changed there shows.
        Object.assign(this, { [getter]: () => this.values[getter] });
      }
    }
  } as unknown as ModelClass<Model<R>>;
}

/** A part that must be there. */
export const section =
  <T>(key: string, Part: ModelClass<T>): Read<T> =>
  (source, validator) =>
    new Part(validator.existField(source, key), validator);

/** A part that may be missing. */
export const optionalSection =
  <T>(key: string, Part: ModelClass<T>): Read<T | undefined> =>
  (source, validator) =>
    source[key] ? new Part(source[key], validator) : undefined;

export const list =
  <T>(key: string, Part: ModelClass<T>): Read<readonly T[]> =>
  (source, validator) => {
    const entries = validator.existField(source, key);
    // One bad entry fails the whole list, while an empty list passes.
    return Array.isArray(entries) ? entries.map((entry) => new Part(entry, validator)) : validator.error(key, 'list');
  };

/** Yes only for a 1. */
export const flag =
  (key: string): Read<boolean> =>
  (source) =>
    isOne(source[key]);
