import { rgba, type Value, type ValueType } from '../nodes/values.ts';

/** The value at a share of the way, which may lie beyond both ends. */
export type Mix<V = any> = (from: V, to: V, part: number) => V;

const number: Mix<number> = (from, to, part) => from + (to - from) * part;
const fields: Mix<Record<string, number>> = (from, to, part) => {
  const mixed: Record<string, number> = {};
  for (const field in to) mixed[field] = number(from[field]!, to[field]!, part);
  return mixed;
};
const color: Mix<number> = (from, to, part) => {
  const channel = (shift: number) => Math.min(255, Math.max(0, Math.round(number((from >>> shift) & 255, (to >>> shift) & 255, part))));
  return rgba(channel(0), channel(8), channel(16), channel(24));
};
/** What has nothing in between changes at the end. */
const first: Mix = (from) => from;

export const mixes: Readonly<Record<ValueType, Mix>> = {
  BOOL: first,
  INT: (from, to, part) => Math.trunc(number(from, to, part)),
  FLOAT: number,
  VECTOR_2D: fields,
  SIZE: fields,
  RECTANGLE: fields,
  COLOR: color,
  STRING: first,
  COLORF: fields,
  VECTOR_3D: fields,
};

/** A cubic curve from one number to the other, on which two more numbers pull. */
export const pulledBy =
  (one: number, two: number): Mix<number> =>
  (from, to, part) =>
    (1 - part) ** 3 * from + 3 * (1 - part) ** 2 * part * one + 3 * (1 - part) * part ** 2 * two + part ** 3 * to;

export const isEqual = (one: Value, other: Value): boolean =>
  typeof one === 'object' ? Object.entries(one).every(([field, value]) => Reflect.get(other as object, field) === value) : one === other;
