import { changePlace } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { Category, logger } from '../../../runtime/log.ts';

const log = logger('ArenaGames', Category.FEATURE);

/** Cells across and down. */
interface BoardSize {
  readonly columns: number;
  readonly rows: number;
}

/**
 * The cells of a scene, `cell_0`, `cell_1` …, as the server's board has them. The scene is made for its usual size and holds
 * some cells more: where there are more of them, they are smaller.
 */
export function cellGrid(into: SceneNode, usual: BoardSize, [width, height]: readonly [number, number]) {
  const cells: SceneNode[] = [];
  for (let cell = into.find('cell_0'); cell; cell = into.find(`cell_${cells.length}`)) cells.push(cell);
  let size = usual;
  const scale = () => Math.min(1, usual.columns / size.columns, usual.rows / size.rows);
  const lengthOf = (units: number) => ({ share: 0, units });
  return {
    cells,
    /** How large cells are drawn, and what lies over them. */
    get scale(): number {
      return scale();
    },
    layOut({ columns, rows }: BoardSize): void {
      const count = columns * rows;
      if (count > cells.length) log.warn(`A board has ${columns} × ${rows} cells; only the first ${cells.length} are shown`);
      cells.forEach((cell, i) => (cell.visible = i < count));
      if (columns === size.columns && rows === size.rows) return;
      size = { columns, rows };
      const place = { columns, size: [lengthOf(columns * width), lengthOf(rows * height)], fit: 1 } as const;
      changePlace(into, 'all', place);
    },
    /** In the box of the usual board. */
    middleOf(cell: number): { readonly x: number; readonly y: number } {
      const { columns, rows } = size;
      const [column, row] = [cell % columns, Math.floor(cell / columns)];
      return {
        x: (usual.columns / 2 + (column + 0.5 - columns / 2) * scale()) * width,
        y: (usual.rows / 2 + (row + 0.5 - rows / 2) * scale()) * height,
      };
    },
  };
}
export type CellGrid = ReturnType<typeof cellGrid>;
