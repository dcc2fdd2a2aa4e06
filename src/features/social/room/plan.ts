/** Where the cells of a floor lie in the picture of the room, shared by its drawing and by the code that puts people there. */

import type { Vector2D } from '../../../engine/nodes/values.ts';
import { type CellPosition, floorSize, getCellContent } from './model/floor.ts';
import { cartesianCoordinatesToIsometric } from './model/geometry.ts';

export const worldSize = [1500, 1010] as const;
/** Units of one cell on the flat floor; on the screen it is twice as wide as high. */
export const cellUnits = 64;
/** The far corner of the floor. */
export const corner: Vector2D = { x: 750, y: 300 };

/** A point of the flat floor, in cells: columns to the lower right, rows to the lower left. */
export function pointOf(column: number, row: number): Vector2D {
  const { x, y } = cartesianCoordinatesToIsometric({ x: column * cellUnits, y: row * cellUnits }, corner.x);
  return { x, y: y + corner.y };
}
export const centerOf = ({ rowId, columnId }: CellPosition): Vector2D => pointOf(columnId + 0.5, rowId + 0.5);
export const farEnd = floorSize;
export const fountainFoot = pointOf(6, 5);

export const isSeat = (cell: CellPosition): boolean => getCellContent(cell).contentType === 'SLOT_MACHINE';
/** Where somebody's feet are in a cell. Who sits has the machine before them: beyond their column or beyond their row. */
export function placeIn(cell: CellPosition): Vector2D {
  if (!isSeat(cell)) return centerOf(cell);
  return cell.rowId === 1 ? pointOf(cell.columnId + 0.5, 1.44) : pointOf(1.44, cell.rowId + 0.5);
}

export const personSize = [112, 150] as const;
