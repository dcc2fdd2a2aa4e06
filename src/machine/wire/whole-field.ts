import { range } from '../../runtime/numbers.ts';
import { type Cell, cellOf, type Grid } from '../answer.ts';
import { fieldsOf, linesOf, type Machine } from '../machine.ts';

interface Part {
  readonly left: number;
  readonly top: number;
  readonly reels: number;
  readonly rows: number;
  readonly firstLine: number;
}
const isIn = ({ left, top, reels, rows }: Part, x: number, y: number) => x >= left && x < left + reels && y >= top && y < top + rows;

/** Legacy answers know one whole field, with positions counted line by line. Each field of the machine is a rectangle in it. */
export class WholeField {
  readonly reels: number;
  readonly rows: number;
  readonly #parts: readonly Part[];

  constructor(parts: readonly Part[]) {
    this.#parts = parts;
    this.reels = Math.max(...parts.map(({ left, reels }) => left + reels));
    this.rows = Math.max(...parts.map(({ top, rows }) => top + rows));
  }

  /**
   * Some servers send only the fields that turn. Then the lines or columns that none of these has are missing, and positions
   * are counted without them.
   */
  sentFor(playing: readonly number[], view: Grid): WholeField {
    const [lines, columns] = [this.linesOf(playing), this.#columnsOf(playing)];
    const width = view[0]?.length;
    const hasLines = view.length === this.rows || view.length !== lines.length;
    const hasColumns = width === this.reels || width !== columns.length;
    if (hasLines && hasColumns) return this;
    return new WholeField(
      this.#parts.map((part, field) => {
        if (!playing.includes(field)) return { ...part, rows: 0, ...(!hasColumns && { left: 0, reels: 0 }) };
        return { ...part, ...(!hasLines && { top: lines.indexOf(part.top) }), ...(!hasColumns && { left: columns.indexOf(part.left) }) };
      }),
    );
  }

  /** Whether the server may have sent the whole, or just these fields. `sendsAll`: which of the two it usually does, if known. */
  canBe(fields: readonly number[], view: Grid, sendsAll?: boolean): boolean {
    const [lines, width = this.reels] = [view.length, view[0]?.length];
    return (
      ((sendsAll !== false && lines === this.rows) || (sendsAll !== true && lines === this.linesOf(fields).length)) &&
      (width === this.reels || width === this.#columnsOf(fields).length)
    );
  }

  /** Whether it has sent the whole, not just these fields. Nobody can tell where these have all lines. */
  isAll(fields: readonly number[], view: Grid): boolean | undefined {
    return !view.length || this.linesOf(fields).length === this.rows ? undefined : view.length === this.rows;
  }

  #columnsOf(fields: readonly number[]): number[] {
    const parts = this.#parts.filter((_, field) => fields.includes(field));
    return range(this.reels).filter((x) => parts.some(({ left, reels }) => x >= left && x < left + reels));
  }

  /** Of the whole, those that these fields have. */
  linesOf(fields: readonly number[]): number[] {
    const parts = this.#parts.filter((_, field) => fields.includes(field));
    return range(this.rows).filter((y) => parts.some(({ top, rows }) => y >= top && y < top + rows));
  }

  /** The server calls its first pay line 0, and what lies on none -1. */
  get isFromZero(): boolean {
    return this.#parts[0]!.firstLine === 0;
  }

  firstLineOf(field: number): number {
    return this.#parts[field]!.firstLine;
  }

  /** Where rectangles overlap, the number of a pay line tells which one is meant. */
  cellAt(index: number, lineId = 0): Required<Cell> {
    const [x, y] = [index % this.reels, Math.floor(index / this.reels)];
    const around = this.#parts.filter((part) => isIn(part, x, y));
    const part = around.findLast(({ firstLine }) => firstLine <= lineId) ?? around[0];
    if (!part) throw new Error(`Invalid icon position: ${index}`);
    return { field: this.#parts.indexOf(part), reel: x - part.left, line: y - part.top };
  }

  /** The same cell on a field that plays, where its own doesn't and the two overlap. */
  playingCell(cell: Required<Cell>, playing: readonly number[]): Required<Cell> {
    const own = this.#parts[cell.field];
    if (!own || playing.includes(cell.field)) return cell;
    const [x, y] = [own.left + cell.reel, own.top + cell.line];
    const field = playing.find((each) => isIn(this.#parts[each]!, x, y));
    return field === undefined ? cell : { field, reel: x - this.#parts[field]!.left, line: y - this.#parts[field]!.top };
  }

  /** The linear position of a cell key. */
  decodeIconIndex(key: string): number | undefined {
    const { field, reel, line } = cellOf(key);
    const part = this.#parts[field];
    return part && reel < part.reels && line < part.rows ? (part.top + line) * this.reels + part.left + reel : undefined;
  }

  /** From [line][reel] of the whole to [reel][line] of each field; none of a field that the whole does not reach. */
  cut(viewReels: Grid): (Grid | undefined)[] {
    return this.#parts.map(({ left, top, reels, rows }) => {
      const lines = viewReels.slice(top, top + rows);
      return lines.length ? Array.from({ length: reels }, (_, reel) => lines.map((icons) => icons[left + reel]!)) : undefined;
    });
  }

  /** Where fields overlap, those that play are seen. */
  join({ fields, playing }: { readonly fields: readonly Grid[]; readonly playing: readonly number[] }): number[][] {
    const whole = Array.from({ length: this.rows }, () => Array<number>(this.reels).fill(0));
    for (const field of [...fields.keys(), ...playing]) {
      const { left, top } = this.#parts[field]!;
      fields[field]!.forEach((icons, reel) => icons.forEach((icon, line) => (whole[top + line]![left + reel] = icon)));
    }
    return whole;
  }
}

function partsOf(machine: Machine): Part[] {
  let [below, nextLine] = [0, 1];
  return fieldsOf(machine).map(({ reels, rows, at = { reel: 0, line: below }, firstLine = nextLine, paysNothing }, field) => {
    const lines = linesOf(machine, field);
    below = at.line + rows;
    nextLine = firstLine + (lines === 'ways' ? 0 : lines.length);
    return { left: at.reel, top: at.line, reels, rows, firstLine: paysNothing ? Infinity : firstLine };
  });
}

const wholes = new WeakMap<Machine, WholeField>();
export const wholeFieldOf = (machine: Machine): WholeField =>
  wholes.get(machine) ?? wholes.set(machine, new WholeField(partsOf(machine))).get(machine)!;
