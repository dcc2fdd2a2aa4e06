import { unzlibSync, zlibSync } from 'fflate';

/** One letter of a font. Lengths are parts of `Font.size`, y goes down from the line. */
export interface Outline {
  readonly advance: number;
  /** Steps of the pen: `move x y`, `line x y`, `curve x1 y1 x y`, each behind its number. */
  readonly path: ArrayLike<number>;
}
export const [MOVE, LINE, CURVE] = [0, 1, 2];

/** A font as the game reads it: outlines, and no rules but kerning. */
export interface Font {
  /** The height for which its lengths are right. */
  readonly size: number;
  /** From the line to the top of the capitals. */
  readonly capitals: number;
  readonly letters: ReadonlyMap<number, Outline>;
  /** By `left * 65536 + right`. */
  readonly kerning: ReadonlyMap<number, number>;
}

/**
 * 16-bit numbers, packed: size, capitals, how many letters there are; each with its code, advance, length and path;
 * then the pairs for kerning, three numbers each.
 */
export function writeFont({ size, capitals, letters, kerning }: Font): Uint8Array {
  const numbers = [size, capitals, letters.size];
  for (const [code, { advance, path }] of letters) numbers.push(code, advance, path.length, ...Array.from(path));
  for (const [pair, value] of kerning) numbers.push(pair >> 16, pair & 0xffff, value);
  return zlibSync(new Uint8Array(Int16Array.from(numbers).buffer));
}

export function readFont(file: Uint8Array): Font {
  const bytes = unzlibSync(file);
  const numbers = new Int16Array(bytes.buffer, bytes.byteOffset, bytes.length / 2);
  const [size = 0, capitals = 0, count = 0] = numbers;
  const letters = new Map<number, Outline>();
  let at = 3;
  for (let i = 0; i < count; i++) {
    const [code = 0, advance = 0, length = 0] = numbers.subarray(at, at + 3);
    at += 3 + length;
    letters.set(code & 0xffff, { advance, path: numbers.subarray(at - length, at) });
  }
  const kerning = new Map<number, number>();
  for (; at < numbers.length; at += 3) kerning.set((numbers[at]! & 0xffff) * 65536 + (numbers[at + 1]! & 0xffff), numbers[at + 2]!);
  return { size, capitals, letters, kerning };
}
