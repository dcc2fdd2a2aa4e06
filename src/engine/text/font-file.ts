import { unzlibSync } from 'fflate';
import { Category, logger } from '../../runtime/log.ts';
import { kerningOf } from './font-kerning.ts';
import { pathOf } from './font-outlines.ts';

const log = logger('Fonts', Category.RESOURCES);

/** One letter of a font. Lengths are parts of `Font.size`, y goes down from the line. */
export interface Outline {
  readonly advance: number;
  /** Steps of the pen, each from where it stands: `move x y`, `line x y`, `curve x1 y1 x y`, each behind its number. */
  readonly path: ArrayLike<number>;
}

/** A font as the game uses it: outlines, and no rules but kerning. Letters are read when they are first asked for. */
export interface Font {
  /** The height for which its lengths are right. */
  readonly size: number;
  /** From the line to the top of the capitals. */
  readonly capitals: number;
  letter(code: number): Outline | undefined;
  /** Nothing unless it has both letters. */
  kerning(left: number, right: number): number | undefined;
}

export type Tables = (tag: string) => DataView | undefined;

/** Bytes of one table. */
const largest = 2 ** 25;
const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) => new DataView(buffer, byteOffset, byteLength);

/** Reads a TrueType file, plain or packed as WOFF. */
export function readFont(file: Uint8Array, name: string): Font {
  const tables = tablesOf(file);
  const [head, maxp, hhea, hmtx, loca, glyf, cmap] = ['head', 'maxp', 'hhea', 'hmtx', 'loca', 'glyf', 'cmap'].map((tag) => {
    const table = tables(tag);
    if (table) return table;
    throw new Error(`It has no table "${tag}".`);
  }) as [DataView, DataView, DataView, DataView, DataView, DataView, DataView];
  const [size, count, metrics] = [head.getUint16(18), maxp.getUint16(4), hhea.getUint16(34)];
  if (size < 16) throw new Error(`Its letters are ${size} units high, but should be 16 at least.`);
  const start = head.getInt16(50) ? (glyph: number) => loca.getUint32(4 * glyph) : (glyph: number) => 2 * loca.getUint16(2 * glyph);
  if (start(count) > glyf.byteLength || metrics < 1 || 4 * metrics > hmtx.byteLength)
    throw new Error(`Its tables don't hold ${count} glyphs.`);

  const glyphOf = characterMap(cmap);
  const dataOf = (glyph: number) => new DataView(glyf.buffer, glyf.byteOffset + start(glyph), start(glyph + 1) - start(glyph));
  const pair = kerningOf(tables);
  const os2 = tables('OS/2');
  /** One broken letter doesn't take the font with it: the next font steps in. */
  const tried = <T>(code: number, read: () => T): T | undefined => {
    try {
      return read();
    } catch (error) {
      return void log.warn(`The font "${name}" is broken at the letter ${code}`, error);
    }
  };
  const letters = new Map<number, Outline | undefined>();
  const read = (glyph: number) =>
    glyph ? { advance: hmtx.getUint16(4 * Math.min(glyph, metrics - 1)), path: pathOf(glyph, dataOf, size) } : undefined;
  return {
    size,
    capitals: (os2 && os2.byteLength >= 90 && os2.getInt16(88)) || 0.7 * size,
    letter(code) {
      if (!letters.has(code))
        letters.set(
          code,
          tried(code, () => read(glyphOf(code))),
        );
      return letters.get(code);
    },
    kerning: (left, right) => tried(left, () => (glyphOf(left) && glyphOf(right) ? pair(glyphOf(left), glyphOf(right)) : undefined)),
  };
}

/** Whether a file begins as TrueType fonts do. */
export const isCompatible = (file: Uint8Array): boolean => [0, 1, 0, 0, 0].every((byte, i) => file[i] === byte);

function tablesOf(file: Uint8Array): Tables {
  const view = viewOf(file);
  const tagAt = (at: number) => String.fromCharCode(...file.subarray(at, at + 4));
  const isPacked = tagAt(0) === 'wOFF';
  if (!isCompatible(isPacked ? Uint8Array.of(...file.subarray(4, 8), 0) : file)) throw new Error('This is no TrueType font.');
  const [count, first, row] = isPacked ? [view.getUint16(12), 44, 20] : [view.getUint16(4), 12, 16];
  const rows = Array.from({ length: count }, (_, i) => first + i * row);
  return (tag) => {
    const at = rows.find((at) => tagAt(at) === tag);
    if (at === undefined) return undefined;
    const length = view.getUint32(at + 12);
    const [start, stored] = isPacked ? [view.getUint32(at + 4), view.getUint32(at + 8)] : [view.getUint32(at + 8), length];
    if (start + stored > file.length || length > largest) throw new Error(`Its table "${tag}" of ${length} bytes isn't all there.`);
    const bytes = file.subarray(start, start + stored);
    return viewOf(stored < length ? unzlibSync(bytes, { out: new Uint8Array(length) }) : bytes);
  };
}

/** From a character to its glyph; 0 where the font has none. */
function characterMap(cmap: DataView): (code: number) => number {
  const starts = Array.from({ length: cmap.getUint16(2) }, (_, i) => cmap.getUint32(8 + 8 * i));
  const [ranges, groups] = [4, 12].map((format) => starts.find((start) => cmap.getUint16(start) === format));
  if (groups !== undefined)
    return (code) => {
      for (let i = 0, at = groups + 16; i < cmap.getUint32(groups + 12); i++, at += 12)
        if (code <= cmap.getUint32(at + 4)) return code < cmap.getUint32(at) ? 0 : cmap.getUint32(at + 8) + code - cmap.getUint32(at);
      return 0;
    };
  if (ranges === undefined) throw new Error('Its table "cmap" has neither format 4 nor 12.');
  const length = cmap.getUint16(ranges + 6); // of each of the four lists: ends, starts, differences, places
  return (code) => {
    for (let at = ranges + 14; at < ranges + 14 + length; at += 2) {
      if (code > cmap.getUint16(at)) continue;
      const [start, difference, place] = [1, 2, 3].map((list) => cmap.getUint16(at + 2 + list * length)) as [number, number, number];
      if (code < start) return 0;
      const glyph = place ? cmap.getUint16(at + 2 + 3 * length + place + 2 * (code - start)) : code;
      return glyph && (glyph + difference) & 0xffff;
    }
    return 0;
  };
}
