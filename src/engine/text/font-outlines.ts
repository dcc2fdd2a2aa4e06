/** The steps of a pen. */
export const [MOVE, LINE, CURVE] = [0, 1, 2];

/** y goes up. A point that isn't on the curve pulls on it. */
interface Point {
  readonly x: number;
  readonly y: number;
  readonly isOnCurve: boolean;
}
type Contour = readonly Point[];

/** How far a letter may reach, in sizes of its font, and of how many others it may be made: a broken one must not fill the memory. */
const [farthest, mostParts] = [8, 64];

/** The path of a TrueType glyph, as `Outline` has it. `dataOf` gives a glyph's part of the table "glyf". */
export function pathOf(glyph: number, dataOf: (glyph: number) => DataView, size: number): number[] {
  let parts = 0;
  const contoursOf = (glyph: number): Contour[] => {
    if (++parts > mostParts) throw new Error(`It is made of more than ${mostParts} glyphs.`);
    const data = dataOf(glyph);
    return data.byteLength === 0 ? [] : data.getInt16(0) < 0 ? composite(data, contoursOf) : simple(data);
  };
  const path: number[] = [];
  let pen = { x: 0, y: 0 };
  const step = (kind: number, ...points: readonly Point[]) => {
    path.push(kind);
    for (const point of points) {
      if (Math.hypot(point.x, point.y) > farthest * size) throw new Error(`It reaches to ${point.x}, ${point.y}.`);
      path.push(point.x - pen.x, pen.y - point.y);
      pen = point;
    }
  };
  for (const contour of contoursOf(glyph)) {
    // Between two points that pull lies one that isn't written down.
    const points = contour.flatMap((point, i) => {
      const next = contour[(i + 1) % contour.length]!;
      return point.isOnCurve || next.isOnCurve ? point : [point, { x: (point.x + next.x) / 2, y: (point.y + next.y) / 2, isOnCurve: true }];
    });
    const first = points.findIndex(({ isOnCurve }) => isOnCurve);
    if (first < 0) continue;
    const round = [...points.slice(first), ...points.slice(0, first + 1)];
    step(MOVE, round[0]!);
    for (let i = 1; i < round.length; i++)
      if (round[i]!.isOnCurve) step(LINE, round[i]!);
      else step(CURVE, round[i]!, round[++i]!);
  }
  return path;
}

const [ON_CURVE, X_IS_BYTE, Y_IS_BYTE, REPEATS, X_IS_SAME, Y_IS_SAME] = [1, 2, 4, 8, 16, 32];

function simple(data: DataView): Contour[] {
  const ends = Array.from({ length: data.getInt16(0) }, (_, i) => data.getUint16(10 + 2 * i) + 1);
  if (ends.length === 0) return [];
  let at = 10 + 2 * ends.length;
  at += 2 + data.getUint16(at); // hints, which nothing here follows
  const flags: number[] = [];
  while (flags.length < ends.at(-1)!) {
    const flag = data.getUint8(at++);
    for (let times = flag & REPEATS ? data.getUint8(at++) : 0; times >= 0; times--) flags.push(flag);
  }
  /** Of a byte, `isSame` is the sign. */
  const coordinates = (isByte: number, isSame: number) => {
    let value = 0;
    return flags.map((flag) => {
      if (flag & isByte) value += data.getUint8(at++) * (flag & isSame ? 1 : -1);
      else if (!(flag & isSame)) value += data.getInt16((at += 2) - 2);
      return value;
    });
  };
  const [xs, ys] = [coordinates(X_IS_BYTE, X_IS_SAME), coordinates(Y_IS_BYTE, Y_IS_SAME)];
  const points = flags.map((flag, i) => ({ x: xs[i]!, y: ys[i]!, isOnCurve: Boolean(flag & ON_CURVE) }));
  if (ends.some((end, i) => end < (ends[i - 1] ?? 0))) throw new Error('Its contours are out of order.');
  return ends.map((end, i) => points.slice(ends[i - 1] ?? 0, end));
}

const [HAS_WORDS, IS_MOVED, HAS_SCALE, HAS_MORE, HAS_TWO_SCALES, HAS_MATRIX] = [1, 2, 8, 32, 64, 128];

/** Other glyphs, moved and scaled: a letter and its accent. */
function composite(data: DataView, contoursOf: (glyph: number) => Contour[]): Contour[] {
  const contours: Contour[] = [];
  let at = 10;
  const word = () => data.getInt16((at += 2) - 2);
  const factor = () => word() / 16384;
  for (let flags = HAS_MORE; flags & HAS_MORE;) {
    flags = word();
    const glyph = word() & 0xffff;
    const way = flags & HAS_WORDS ? [word(), word()] : [data.getInt8(at++), data.getInt8(at++)];
    const [right = 0, up = 0] = flags & IS_MOVED ? way : [];
    const a = flags & (HAS_SCALE | HAS_TWO_SCALES | HAS_MATRIX) ? factor() : 1;
    const [b, c] = flags & HAS_MATRIX ? [factor(), factor()] : [0, 0];
    const d = flags & (HAS_TWO_SCALES | HAS_MATRIX) ? factor() : a;
    for (const contour of contoursOf(glyph))
      contours.push(contour.map(({ x, y, isOnCurve }) => ({ x: a * x + c * y + right, y: b * x + d * y + up, isOnCurve })));
  }
  return contours;
}
