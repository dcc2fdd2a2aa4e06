import type { Tables } from './font-file.ts';

/** How much nearer the right glyph stands (below 0). */
type Kerning = (left: number, right: number) => number;

/** Newer fonts have it in the table "GPOS", older ones in "kern". */
export function kerningOf(tables: Tables): Kerning {
  const gpos = tables('GPOS');
  const lookups = gpos ? lookupsOf(gpos) : [];
  if (lookups.length > 0) return (left, right) => lookups.reduce((sum, lookup) => sum + adjustment(gpos!, lookup, left, right), 0);
  const kern = tables('kern');
  if (!kern || kern.getUint16(0) !== 0 || kern.getUint16(2) === 0) return () => 0;
  return (left, right) => {
    const at = search(kern.getUint16(10), 18, 6, (at) => kern.getUint32(at) - (left * 65536 + right));
    return at ? kern.getInt16(at + 4) : 0;
  };
}

/** The place of a record in a sorted list, or 0. `compare` is below 0 for those that come before it. */
function search(count: number, first: number, size: number, compare: (at: number) => number): number {
  for (let [low, high] = [0, count]; low < high;) {
    const middle = (low + high) >> 1;
    const order = compare(first + middle * size);
    if (order === 0) return first + middle * size;
    if (order < 0) low = middle + 1;
    else high = middle;
  }
  return 0;
}

/** The places of the records that follow their number. */
const listAt = (view: DataView, at: number, size: number) => Array.from({ length: view.getUint16(at) }, (_, i) => at + 2 + i * size);

const [KERN, PAIRS, EXTENSION] = [0x6b65726e, 2, 9];

/** For each lookup of the feature "kern", where its tables of pairs begin. */
function lookupsOf(gpos: DataView): number[][] {
  const u16 = (at: number) => gpos.getUint16(at);
  const [features, lookups] = [u16(6), u16(8)];
  const kerns = listAt(gpos, features, 6).filter((at) => gpos.getUint32(at) === KERN);
  const indices = new Set(kerns.flatMap((at) => listAt(gpos, features + u16(at + 4) + 2, 2).map(u16)));
  return [...indices].map((index) => {
    const lookup = lookups + u16(lookups + 2 + 2 * index);
    const tables = listAt(gpos, lookup + 4, 2).map((at) => lookup + u16(at));
    if (u16(lookup) !== EXTENSION) return u16(lookup) === PAIRS ? tables : [];
    return tables.filter((at) => u16(at + 2) === PAIRS).map((at) => at + gpos.getUint32(at + 4));
  });
}

const X_ADVANCE = 4;
/** A record of values has one for each bit of its format. */
const bytesOf = (format: number) => 2 * format.toString(2).replaceAll('0', '').length;

/** The first table that knows the pair holds. */
function adjustment(gpos: DataView, tables: readonly number[], left: number, right: number): number {
  const u16 = (at: number) => gpos.getUint16(at);
  const rangeOf = (table: number, glyph: number) =>
    search(u16(table + 2), table + 4, 6, (at) => (glyph < u16(at) ? 1 : glyph > u16(at + 2) ? -1 : 0));
  const coverageOf = (table: number, glyph: number) => {
    const isList = u16(table) === 1;
    const at = isList ? search(u16(table + 2), table + 4, 2, (at) => u16(at) - glyph) : rangeOf(table, glyph);
    return !at ? -1 : isList ? (at - table - 4) / 2 : u16(at + 4) + glyph - u16(at);
  };
  const classOf = (table: number, glyph: number) => {
    const index = glyph - u16(table + 2);
    if (u16(table) === 1) return index >= 0 && index < u16(table + 4) ? u16(table + 6 + 2 * index) : 0;
    const at = rangeOf(table, glyph);
    return at && u16(at + 4);
  };

  for (const table of tables) {
    const covered = coverageOf(table + u16(table + 2), left);
    if (covered < 0) continue;
    const format = u16(table + 4);
    const size = bytesOf(format) + bytesOf(u16(table + 6));
    const advanceAt = (values: number) => (format & X_ADVANCE ? gpos.getInt16(values + bytesOf(format & (X_ADVANCE - 1))) : 0);
    if (u16(table) === 2)
      return advanceAt(
        table + 16 + size * (classOf(table + u16(table + 8), left) * u16(table + 14) + classOf(table + u16(table + 10), right)),
      );
    const pairs = table + u16(table + 10 + 2 * covered);
    const pair = search(u16(pairs), pairs + 2, 2 + size, (at) => u16(at) - right);
    if (pair) return advanceAt(pair + 2);
  }
  return 0;
}
