import { clamp } from '../../runtime/numbers.ts';
import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { layOut, placeOf, roomOf, screenOf, settle } from '../layout/layout.ts';
import { type Layout, SceneNode } from '../nodes/node.ts';
import { choice, registerProperties } from '../nodes/properties.ts';
import type { Vector2D } from '../nodes/values.ts';
import type { Glide } from './glide.ts';
import { ScrollViewNode } from './scroll-view.ts';
import { Scroll } from './scroll.ts';

/** Units by which outlines and shadows of the rows may stand over the list's edges; at its ends only as far as no other row is seen. */
const bleed = 8;

/** Where a list stands. */
export interface Spot {
  readonly row: number;
  readonly out: number;
}

/**
 * Rows that a finger scrolls. What is added follows the last row. For long lists set `count`, and `put` only what lies in
 * `range`: the others keep their room.
 */
export class ListNode extends ScrollViewNode {
  /** Stops with a row at the start, or with one in the middle. */
  snap: 'edge' | 'middle' | undefined;
  /** Room before the first and after the last row. */
  padding = 0;
  /** More room after the last row, where something covers the end of the list. */
  endRoom = 0;
  /**
   * Beside each other, rows that don't fill the list stand in its middle. Below each other they begin at the top. So do those in
   * the middle of the last line that don't fill it.
   */
  centersFew = false;
  /** The list ends a little later, rather than with less than so many units of a row before the last ones. */
  leastSeen = 0;
  /** Units in which its `mask` fades at the lower edge. Where no row is cut, the mask lies so much lower. */
  softEnd = 0;
  /** Rows that don't fill the list get cells up to so many times as long. */
  growsFew = 1;
  /** Units of every row in the direction of the flow, whatever it holds. With 0 each is measured. */
  rowLength = 0;
  /** How long a line is that is not on the screen, where its owner knows: scrolling to it is exact, and no line waits for the first. */
  lengthOf: ((line: number) => number | undefined) | undefined;

  /** The rows that are seen, and the next ones on both sides; for a while also those that were. */
  range: { readonly first: number; readonly last: number } = { first: 0, last: -1 };
  /** `range` has changed. */
  readonly ranged = new Signal();

  readonly #window: SceneNode;
  readonly #strip: SceneNode;
  readonly #scroll: Scroll;
  #count = 0;
  /** Each row lies in a cell of its own. */
  #cells = new Map<number, SceneNode>();
  /** Rows may be missing between others. */
  #isSparse = false;
  readonly #cellLayout: Layout = { laysOut: true, contentResized: (cell) => this.#change(cell), childLeft: (cell) => this.#change(cell) };
  #isChanged = false;
  /** By cell, how long its row is. One that has come or changed is missing, and has to be laid out. */
  #measured = new WeakMap<SceneNode, number>();
  /** What the measured rows depend on beside themselves. */
  #room = '';
  #edge = 0;
  /** How long the lines are in which rows have been seen. A line has as many side by side as the list has columns. */
  #lengths = new Map<number, number>();
  /** The row that was revealed last, and where that has sent the list. Until it is scrolled elsewhere, a new size reveals the row anew. */
  #revealed: { readonly row: number; at: number } | undefined;
  /** Of what `#starts` was made, beside the lengths. */
  #arranged = '';
  /** Where each line starts, and where the one after the last would. */
  #starts: readonly number[] = [0];

  constructor(game: Game) {
    super(game);
    this.touch = this.#scroll = new Scroll(
      this,
      () => this.#form.along,
      () => this.#show(),
    );
    this.#scroll.finished.add(() => this.scrollFinished.emit());
    this.#scroll.stops = (position) => this.#stopNear(position);
    this.#window = new SceneNode(game);
    this.#window.clip = true;
    super.add(this.#window);
    this.#strip = new SceneNode(game);
    this.#window.add(this.#strip);
  }

  override add(row: SceneNode): void {
    this.#count++;
    this.put(this.#count - 1, row);
  }
  /** How many rows there are, put in or not. */
  get count(): number {
    return this.#count;
  }
  set count(count: number) {
    this.#isSparse = true;
    this.#count = count;
    this.#change();
  }
  put(index: number, row: SceneNode): void {
    const cell = this.#cells.get(index) ?? new SceneNode(this.game);
    if (row.parent === cell) return;
    this.#cells.set(index, cell);
    cell.layout = this.#cellLayout;
    cell.order = index;
    this.#strip.add(cell);
    cell.add(row);
  }

  /** How far it is scrolled. */
  get scroll(): number {
    return this.#scroll.position;
  }
  set scroll(position: number) {
    this.#scroll.jumpTo(position);
  }
  /** The row at the start, and how far it is scrolled out. It holds when rows before it turn out to be longer than thought. */
  get spot(): Spot {
    const line = this.#lineAt(this.scroll);
    return { row: line * this.#form.columns, out: this.scroll - this.#starts[line]! };
  }
  set spot({ row, out }: Spot) {
    const start = this.#starts[Math.floor(row / this.#form.columns)] ?? Infinity;
    this.scroll = Math.min(start + out, this.end);
  }
  /** How much of it is seen at once, counted like `scroll`. */
  get view(): number {
    return this.#scroll.view;
  }
  /** The largest `scroll`. */
  get end(): number {
    return this.#scroll.limit;
  }
  get contentOffset(): Vector2D {
    return this.#form.along ? { x: 0, y: this.scroll } : { x: this.scroll, y: 0 };
  }
  set contentOffset({ x, y }: Vector2D) {
    this.scroll = this.#form.along ? y : x;
  }
  glideAlong(axis: number): Glide | undefined {
    return axis === this.#form.along ? this.#scroll : undefined;
  }

  /** Where a row starts and ends, counted like `scroll`. Nothing before the list has arranged it. */
  spanOf(index: number): readonly [start: number, end: number] | undefined {
    const { columns, gap } = this.#form;
    const line = Math.floor(index / columns);
    const [start, next] = [this.#starts[line], this.#starts[line + 1]];
    return start === undefined || next === undefined ? undefined : [start, next - gap];
  }

  /** Goes there by itself. */
  scrollTo(position: number): void {
    this.#scroll.scrollTo(position);
  }
  /**
   * Goes to where the row is in the middle, or as near to it as the list stops. One that is longer than the window is shown from its
   * beginning; so is one that takes most of it, if the list stops with rows at its edge.
   */
  reveal(index: number): void {
    this.scrollTo(this.#placeFor(index));
    this.#revealed = { row: index, at: this.#scroll.goal };
  }
  #placeFor(row: number): number {
    const line = Math.floor(row / this.#form.columns);
    const [start, next] = [this.#starts[line]!, this.#starts[line + 1]!];
    const free = this.#scroll.view - (next - this.#form.gap - start);
    const isWide = free < this.#scroll.view / 2;
    return this.snap === 'edge' && isWide ? start - this.padding : this.#stopNear(Math.min(start, start - free / 2));
  }

  protected override resized(): void {
    this.#lengths.clear();
    this.#change();
  }

  /** `along` is the axis of scrolling. */
  get #form(): { readonly along: number; readonly columns: number; readonly gap: number } {
    const { flow, columns, gap } = placeOf(this) ?? { flow: 1, columns: 1, gap: 0 };
    return { along: flow, columns, gap };
  }

  /** However many rows come, go or change in a frame, they are arranged once. */
  #change(cell?: SceneNode): void {
    if (cell) this.#measured.delete(cell);
    if (this.#isChanged) return;
    this.#isChanged = true;
    this.game.beforeDraw(() => {
      settle(this.game, true); // or rows that wait to be laid out would change the list once more
      this.#isChanged = false;
      if (!this.isDisposed) this.#arrange();
    });
  }

  /** Gives each row its place. Those that haven't changed are neither measured nor laid out. */
  #arrange(): void {
    this.#clear();
    const { along, columns, gap } = this.#form;
    const view = along ? this.height : this.width;
    const lane = ((along ? this.width : this.height) + gap) / columns - gap;
    const room = [along, lane, this.rowLength, this.density, screenOf(this)].join();
    const isResized = room !== this.#room || view !== this.#scroll.view;
    const revealed = this.#revealed?.at === this.#scroll.goal ? this.#revealed : undefined;
    if (room !== this.#room) this.#measured = new WeakMap();
    this.#room = room;
    const changed = new Set<SceneNode>();
    const lengths = new Map<number, number>();
    for (const [index, cell] of this.#cells) {
      const line = Math.floor(index / columns);
      const known = this.#measured.get(cell);
      const length = known ?? (this.rowLength || roomOf(cell.children[0]!, along ? lane : 0, along ? 0 : lane)[along]!);
      lengths.set(line, Math.max(length, lengths.get(line) ?? 0));
      if (known !== undefined) continue;
      this.#measured.set(cell, length);
      changed.add(cell);
    }
    const form = [this.#count, columns, gap, this.padding, this.rowLength].join();
    const isAsBefore =
      form === this.#arranged && !this.lengthOf && [...lengths].every(([line, length]) => length === this.#lengths.get(line));
    this.#arranged = form;
    for (const [line, length] of lengths) this.#lengths.set(line, length);
    const { width, height } = this;
    this.#edge = Math.min(bleed, gap / 2);
    const [x, y] = along ? [bleed, this.#edge] : [this.#edge, bleed];
    this.#window.place(width / 2, height / 2, width + 2 * x, height + 2 * y);

    const starts = isAsBefore ? this.#starts : this.#startsOf(lengths);

    // What is seen stays where it is, whatever was measured before it.
    const top = this.#lineAt(this.#scroll.position + gap);
    if (this.#scroll.position > 0 && starts[top]) this.#scroll.position += starts[top]! - this.#starts[top]!;
    this.#starts = starts;
    this.#scroll.view = view;
    const endBefore = this.end;
    const end = Math.max(0, starts.at(-1)! - gap + this.padding + this.endRoom - view);
    const next = (end > 0 && starts.find((start) => start > end)) || 0;
    const strip = next - gap - end;
    this.#scroll.limit = strip > 0 && strip < this.leastSeen ? next - gap : end;
    // Beyond the new end nobody would see a row. A list that is empty for a moment, or not measured yet, keeps its place.
    const isShorter = this.end < endBefore && this.#count > 0 && (this.rowLength > 0 || this.#lengths.size > 0);
    if (isShorter && !this.#scroll.isMoving) this.#scroll.position = Math.min(this.#scroll.position, this.end);
    if (revealed && isResized && revealed.row < this.#count) {
      const place = this.#placeFor(revealed.row);
      if (this.#scroll.isMoving) this.scrollTo(place);
      else this.#scroll.position = clamp(place, 0, this.end);
    }
    if (revealed) revealed.at = this.#scroll.goal;

    for (const [index, cell] of this.#cells) {
      const line = Math.floor(index / columns);
      const missing = this.centersFew ? Math.max(0, (line + 1) * columns - this.#count) : 0;
      const [start, beside] = [starts[line]!, ((index % columns) + missing / 2) * (lane + gap)];
      const length = starts[line + 1]! - start - gap;
      const [x, y, width, height] = along ? [beside, start, lane, length] : [start, beside, length, lane];
      const isSame = !changed.has(cell) && cell.width === width && cell.height === height;
      cell.place(x + width / 2, y + height / 2, width, height);
      if (!isSame) layOut(cell);
    }
    this.#show();
  }

  #startsOf(lengths: ReadonlyMap<number, number>): readonly number[] {
    const { along, columns, gap } = this.#form;
    // Lines that nobody has seen yet are taken to be like the others.
    const known = [...this.#lengths.values()];
    const usual = this.rowLength || known.reduce((sum, length) => sum + length, 0) / (known.length || 1);
    const starts = [this.padding];
    for (let line = 0; line < this.#count / columns; line++)
      starts.push(starts[line]! + (lengths.get(line) ?? this.lengthOf?.(line) ?? this.#lengths.get(line) ?? usual) + gap);
    if (this.growsFew === 1) return starts;
    const gaps = (starts.length - 1) * gap;
    const rows = starts.at(-1)! - this.padding - gaps;
    const growth = Math.min(this.growsFew, ((along ? this.height : this.width) - this.padding - this.endRoom - gaps + gap) / rows);
    return growth > 1 ? starts.map((start, line) => start + (start - this.padding - line * gap) * (growth - 1)) : starts;
  }

  /** Drops the cells whose rows have gone. */
  #clear(): void {
    const full = [...this.#cells].filter(([, cell]) => cell.children.length > 0 || cell.dispose());
    this.#cells = new Map(this.#isSparse ? full : full.map(([, cell], i) => [i, cell]));
    if (!this.#isSparse) this.#count = full.length;
  }

  /** The last line that starts there or before. */
  #lineAt(position: number): number {
    let [from, to] = [0, this.#starts.length - 1];
    while (from < to) {
      const middle = Math.ceil((from + to) / 2);
      if (this.#starts[middle]! <= position) from = middle;
      else to = middle - 1;
    }
    return from;
  }

  /** How many units of a row lie on both sides of there, at least. */
  #cutAt(position: number): number {
    const line = this.#lineAt(position);
    const next = this.#starts[line + 1] ?? 0;
    return Math.max(0, Math.min(position - this.#starts[line]!, next - this.#form.gap - position));
  }

  #stopNear(position: number): number {
    if (!this.snap) return position;
    const { gap } = this.#form;
    const stops = this.#starts.slice(0, -1).map((start, line) => {
      const length = this.#starts[line + 1]! - gap - start;
      return this.snap === 'middle' ? start + length / 2 - this.#scroll.view / 2 : start - this.padding;
    });
    const away = (stop: number) => Math.abs(stop - position);
    return stops.toSorted((a, b) => away(a) - away(b))[0] ?? position;
  }

  /** Moves the rows to where the list is scrolled, and tells which of them are seen. */
  #show(): void {
    const { along, columns } = this.#form;
    const { position, view } = this.#scroll;
    const free = this.centersFew && !along ? Math.max(0, view + this.#form.gap - this.padding - this.#starts.at(-1)!) : 0;
    const start = this.#edge - position + free / 2;
    this.#strip.x = along ? bleed : start;
    this.#strip.y = along ? start : bleed;
    // The fade comes and goes quickly, so that it seldom ends half-way.
    if (this.softEnd > 0 && this.mask) this.mask.y = this.softEnd - Math.min(this.softEnd, 3 * this.#cutAt(position + view));
    this.scrolled.emit();
    // Else the first row tells how many there is room for.
    const isMeasured = this.rowLength > 0 || this.#lengths.size > 0 || this.lengthOf?.(0) !== undefined;
    const first = isMeasured ? Math.max(0, this.#lineAt(position) - 1) : 0;
    const last = isMeasured ? this.#lineAt(position + view) + 1 : 0;
    const range = { first: first * columns, last: Math.min((last + 1) * columns, this.#count) - 1 };
    const before = this.range;
    // A line that has left stays until the next one comes: to exchange them costs as much as either alone.
    const hasAll = before.first <= range.first && before.last >= range.last && before.last < this.#count;
    const hasMore = range.first - before.first > columns || before.last - range.last > columns;
    if (hasAll && !hasMore) return;
    this.range = range;
    this.ranged.emit();
  }
}

registerProperties(ListNode, {
  Snap: choice('snap', [undefined, 'edge', 'middle']),
  Padding: ['FLOAT', 'padding'],
  CentersFew: ['BOOL', 'centersFew'],
  GrowsFew: ['FLOAT', 'growsFew'],
  SoftEnd: ['FLOAT', 'softEnd'],
  DefaultRowHeight: ['FLOAT', 'rowLength'],
  DefaultColumnWidth: ['FLOAT', 'rowLength'],
});
