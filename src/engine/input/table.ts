import { Life } from '../../runtime/life.ts';
import type { Source } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { layOut, placeOf, roomOf } from '../layout/layout.ts';
import { SceneNode } from '../nodes/node.ts';
import { choice, registerProperties } from '../nodes/properties.ts';
import type { Rectangle, Size } from '../nodes/values.ts';
import { AreaNode } from './area.ts';

export interface TableIndex {
  readonly row: number;
  readonly column: number;
}
export interface VisibleCell {
  readonly index: TableIndex;
  /** In units of the content. */
  readonly visualRect: Rectangle;
}

export interface TableModel {
  readonly rowsCount: number;
  readonly columnsCount: number;
  readonly columnsInserted?: Source<unknown>;
  readonly columnsRemoved?: Source<unknown>;
  readonly rowsInserted?: Source<unknown>;
  readonly rowsRemoved?: Source<unknown>;
  /** Asked when a cell comes into view. The node is disposed of when it has left. */
  cell(index: TableIndex): SceneNode;
}

const resizeModes = ['Fixed', 'Content'] as const;
/** `Fixed` ones have the default size, `Content` ones that of their largest cell so far. */
export type ResizeMode = (typeof resizeModes)[number];

/** Cells in rows and columns that a finger pushes in every direction. Only those that are seen exist. */
export class TableNode extends AreaNode {
  defaultColumnWidth = 100;
  defaultRowHeight = 100;
  defaultColumnResizeMode: ResizeMode = 'Fixed';
  defaultRowResizeMode: ResizeMode = 'Fixed';

  #model: TableModel | undefined;
  #following: Life | undefined;
  readonly #widths = new Map<number, number>();
  readonly #heights = new Map<number, number>();
  /** Where each column and row starts, and where one after the last would. */
  #lefts: readonly number[] = [0];
  #tops: readonly number[] = [0];
  #cells = new Map<string, SceneNode>();

  constructor(game: Game) {
    super(game);
    this.scrolled.add(() => this.#fill());
    this.life.own(() => this.#following?.end());
  }

  get dataModel(): TableModel | undefined {
    return this.#model;
  }
  set dataModel(model: TableModel | undefined) {
    this.#following?.end();
    this.#model = model;
    const following = (this.#following = new Life());
    for (const change of [model?.columnsInserted, model?.columnsRemoved, model?.rowsInserted, model?.rowsRemoved])
      if (change) following.on(change, () => this.invalidate());
    this.invalidate();
  }

  /** Asks the model for all cells again. */
  invalidate(): void {
    for (const cell of this.#cells.values()) cell.dispose();
    for (const known of [this.#cells, this.#widths, this.#heights]) known.clear();
    this.#arrange();
  }

  cellRect({ row, column }: TableIndex): Rectangle {
    const [x, y] = [this.#lefts[column]!, this.#tops[row]!];
    return { x, y, width: this.#lefts[column + 1]! - x, height: this.#tops[row + 1]! - y };
  }

  /** Row by row, with those that are seen in part. */
  visibleIndexes(): VisibleCell[] {
    const { x, y } = this.contentOffset;
    const columns = seen(this.#lefts, Math.trunc(x), this.width);
    const indexes = seen(this.#tops, Math.trunc(y), this.height).flatMap((row) => columns.map((column) => ({ row, column })));
    return indexes.map((index) => ({ index, visualRect: this.cellRect(index) }));
  }

  #arrange(): void {
    this.#lefts = startsOf(this.#model?.columnsCount ?? 0, this.#widths, this.defaultColumnWidth);
    this.#tops = startsOf(this.#model?.rowsCount ?? 0, this.#heights, this.defaultRowHeight);
    this.contentSize = { width: this.#lefts.at(-1)!, height: this.#tops.at(-1)! };
  }

  #fill(): void {
    const before = this.#cells;
    this.#cells = new Map();
    let isResized = false;
    for (const { index, visualRect } of this.visibleIndexes()) {
      const key = `${index.row} ${index.column}`;
      const cell = before.get(key) ?? this.#make(index);
      const { x, y, width, height } = visualRect;
      const isFresh = !before.delete(key);
      this.#cells.set(key, cell);
      if (isFresh && this.#learn(index, sizeOf(cell.children[0]!, visualRect))) isResized = true;
      const hasItsSize = cell.width === width && cell.height === height;
      cell.place(x + width / 2, y + height / 2, width, height);
      if (!hasItsSize) layOut(cell);
    }
    for (const cell of before.values()) cell.dispose();
    if (isResized) this.#arrange();
  }

  #make(index: TableIndex): SceneNode {
    const cell = new SceneNode(this.game);
    const content = this.#model!.cell(index);
    cell.add(content);
    this.add(cell);
    const contentResized = () => {
      if (content.isDisposed) return;
      if (this.#learn(index, sizeOf(content, cell))) this.#arrange();
      layOut(cell);
    };
    cell.layout = { contentResized }; // a view's texts and pictures may come later
    return cell;
  }

  /** Answers whether the cell has changed its column or row. */
  #learn({ row, column }: TableIndex, { width, height }: Size): boolean {
    const grow = (mode: ResizeMode, sizes: Map<number, number>, at: number, size: number) =>
      mode === 'Content' && size > (sizes.get(at) ?? 0) && Boolean(sizes.set(at, size));
    const isWider = grow(this.defaultColumnResizeMode, this.#widths, column, width);
    return grow(this.defaultRowResizeMode, this.#heights, row, height) || isWider;
  }
}

function sizeOf(node: SceneNode, room: Size): Size {
  if (!placeOf(node)) return node.boxSize;
  const [width, height] = roomOf(node, room.width, room.height);
  return { width, height };
}

function startsOf(count: number, sizes: ReadonlyMap<number, number>, usual: number): number[] {
  const starts = [0];
  for (let i = 0; i < count; i++) starts.push(starts[i]! + (sizes.get(i) ?? usual));
  return starts;
}

function seen(starts: readonly number[], offset: number, view: number): number[] {
  const count = starts.length - 1;
  const found: number[] = [];
  const first = Math.min(
    count - 1,
    starts.findLastIndex((start) => start <= offset),
  );
  for (let i = Math.max(0, first); i < count && starts[i]! < offset + view; i++) found.push(i);
  return found;
}

registerProperties(
  TableNode,
  {
    DefaultColumnWidth: ['FLOAT', 'defaultColumnWidth'],
    DefaultRowHeight: ['FLOAT', 'defaultRowHeight'],
    DefaultColumnResizeMode: choice('defaultColumnResizeMode', resizeModes),
    DefaultRowResizeMode: choice('defaultRowResizeMode', resizeModes),
  },
  (table) => table.dataModel && table.invalidate(),
);
