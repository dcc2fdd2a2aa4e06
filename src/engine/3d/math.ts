/** x goes to the right, y down, z away from the viewer. */
export interface Vector3D {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}
export interface Quaternion extends Vector3D {
  readonly w: number;
}
/** m11, m12 … m44. A point is a row, so the last row moves it. */
export type Matrix3D = readonly number[];

export const vector = (x: number, y: number, z: number): Vector3D => ({ x, y, z });
export const ZERO = vector(0, 0, 0);
export const ONE = vector(1, 1, 1);
export const UP = vector(0, -1, 0);

export const minus = (one: Vector3D, other: Vector3D) => vector(one.x - other.x, one.y - other.y, one.z - other.z);
export const dot = (one: Vector3D, other: Vector3D) => one.x * other.x + one.y * other.y + one.z * other.z;
export const cross = (a: Vector3D, b: Vector3D) => vector(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);
export const lengthOf = (way: Vector3D) => Math.sqrt(dot(way, way));
export const times = ({ x, y, z }: Vector3D, factor: number) => vector(x * factor, y * factor, z * factor);
export const unit = (way: Vector3D) => times(way, 1 / (lengthOf(way) || 1));
export const between = (from: Vector3D, to: Vector3D, part: number) => minus(from, times(minus(from, to), part));

const ofRows = (...rows: readonly Vector3D[]): Matrix3D => rows.flatMap(({ x, y, z }, row) => [x, y, z, Number(row === 3)]);
export const scaling = ({ x, y, z }: Vector3D) => ofRows(vector(x, 0, 0), vector(0, y, 0), vector(0, 0, z), ZERO);
export const moving = (way: Vector3D) => ofRows(vector(1, 0, 0), vector(0, 1, 0), vector(0, 0, 1), way);

export const turning = ({ x, y, z, w }: Quaternion) =>
  ofRows(
    vector(1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w)),
    vector(2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w)),
    vector(2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y)),
    ZERO,
  );
/** Degrees round an axis of length 1. */
export const around = (axis: Vector3D, angle: number): Quaternion => ({
  ...times(axis, Math.sin((angle * Math.PI) / 360)),
  w: Math.cos((angle * Math.PI) / 360),
});
/** Degrees round x, then y, then z. */
export const turningBy = ({ x, y, z }: Vector3D) =>
  inOrder(turning(around(vector(1, 0, 0), x)), turning(around(vector(0, 1, 0), y)), turning(around(vector(0, 0, 1), z)));

/** The first one first. */
export const inOrder = (...matrices: readonly Matrix3D[]): Matrix3D =>
  matrices.reduce((one, next) =>
    one.map((_, i) => {
      const [row, column] = [i & 12, i & 3];
      return (
        one[row]! * next[column]! +
        one[row + 1]! * next[column + 4]! +
        one[row + 2]! * next[column + 8]! +
        one[row + 3]! * next[column + 12]!
      );
    }),
  );

/** With a `weight` of 0 it is a direction, which is only turned and scaled. */
export function transform(m: Matrix3D, { x, y, z }: Vector3D, weight = 1): Vector3D {
  const along = (i: number) => x * m[i]! + y * m[i + 4]! + z * m[i + 8]! + weight * m[i + 12]!;
  return vector(along(0), along(1), along(2));
}
export const positionOf = (m: Matrix3D) => transform(m, ZERO);

/** From the world to the units of somebody who stands at `eye`. */
export function lookingAt(eye: Vector3D, target: Vector3D, up: Vector3D): Matrix3D {
  const ahead = lengthOf(minus(target, eye)) > 0 ? unit(minus(target, eye)) : vector(0, 0, 1);
  const right = unit(cross(ahead, up));
  const down = cross(ahead, right);
  const row = (axis: keyof Vector3D) => vector(right[axis], down[axis], ahead[axis]);
  return ofRows(row('x'), row('y'), row('z'), vector(-dot(right, eye), -dot(down, eye), -dot(ahead, eye)));
}
