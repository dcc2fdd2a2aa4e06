/** The floor of a room: which cells there are, what they hold, and the ways between them. */

import type { Random } from '../../../../runtime/random.ts';

/** One cell: rows run to the lower left of the screen, columns to the lower right. */
export interface CellPosition {
  readonly rowId: number;
  readonly columnId: number;
}
/** No cell of any floor. */
export const EMPTY: CellPosition = { rowId: -1, columnId: -1 };
export const isSameCell = (one: CellPosition, other: CellPosition): boolean => one.rowId === other.rowId && one.columnId === other.columnId;
/** Another number for each cell of a floor, the same for equal positions. */
export const hashOf = ({ rowId, columnId }: CellPosition): number => Math.imul(rowId, 397) ^ columnId;

export type CellContentType = 'UNKNOWN' | 'HALL' | 'SLOT_MACHINE';
/** Somebody may stand in the `HALL`. A `SLOT_MACHINE` is the seat in front of the machine with this number. */
export interface CellContent {
  readonly contentType: CellContentType;
  readonly id: number;
}
const nothing: CellContent = { contentType: 'UNKNOWN', id: 0 };

/**
 * Seen from above, the far corner first. `M`: a machine, and the number in front of it is its seat; `#`: wall, fountain, plants.
 * All floors have this plan; they differ in their machines and colours.
 */
const plan = [
  '##M#M#M#M#',
  '#.0.1.2.3.',
  'M4........',
  '#.........',
  'M5...##...',
  '#....##...',
  'M6........',
  '#.........',
  'M7.......#',
  '#.......##',
];
export const floorSize = plan.length;

const contentAt = (letter: string, id: number): CellContent => {
  if (letter === '.') return { contentType: 'HALL', id };
  return /\d/.test(letter) ? { contentType: 'SLOT_MACHINE', id: Number(letter) } : nothing;
};
const cells = plan.flatMap((row, rowId) =>
  Array.from(row, (letter, columnId) => ({ position: { rowId, columnId }, content: contentAt(letter, rowId * floorSize + columnId) })),
);
const contents = new Map(cells.map(({ position, content }) => [hashOf(position), content]));
const isOnFloor = ({ rowId, columnId }: CellPosition) => rowId >= 0 && columnId >= 0 && rowId < floorSize && columnId < floorSize;

export const getCellContent = (position: CellPosition): CellContent => (isOnFloor(position) && contents.get(hashOf(position))) || nothing;

/** The cell of a position as it travels: by what it holds. */
export const toCellPosition = (contentType: CellContentType, id: number): CellPosition =>
  (contentType !== 'UNKNOWN' && cells.find(({ content }) => content.contentType === contentType && content.id === id)?.position) || EMPTY;

const ofType = (type: CellContentType) => cells.flatMap(({ position, content }) => (content.contentType === type ? position : []));
export const hall: readonly CellPosition[] = ofType('HALL');
export const seats: readonly CellPosition[] = ofType('SLOT_MACHINE').sort((a, b) => getCellContent(a).id - getCellContent(b).id);

const isWalkable = (position: CellPosition) => getCellContent(position).contentType !== 'UNKNOWN';
const steps = [-1, 0, 1].flatMap((row) => [-1, 0, 1].map((column) => [row, column] as const)).filter(([a, b]) => a || b);
/** A little more than the two steps that a diagonal saves, so that a way is straight where it can be. */
const diagonal = 1.42;

/**
 * The cells of the shortest way, from the one after `from` to `to`. Nobody cuts the corner of what stands there, and seats are
 * only where a way begins or ends. People step aside for each other, so they block nothing. Empty where no way leads.
 */
export function getPath(from: CellPosition, to: CellPosition): CellPosition[] {
  if (isSameCell(from, to) || !isWalkable(from) || !isWalkable(to)) return [];
  const costs = new Map([[hashOf(from), 0]]);
  const before = new Map<number, CellPosition>();
  const open = [from];
  while (open.length > 0) {
    open.sort((a, b) => costs.get(hashOf(b))! - costs.get(hashOf(a))!);
    const here = open.pop()!;
    if (isSameCell(here, to)) break;
    if (getCellContent(here).contentType === 'SLOT_MACHINE' && here !== from) continue;
    for (const [row, column] of steps) {
      const next = { rowId: here.rowId + row, columnId: here.columnId + column };
      const isDiagonal = row !== 0 && column !== 0;
      if (!isWalkable(next)) continue;
      if (isDiagonal && !(isWalkable({ ...next, rowId: here.rowId }) && isWalkable({ ...next, columnId: here.columnId }))) continue;
      const cost = costs.get(hashOf(here))! + (isDiagonal ? diagonal : 1);
      if (cost >= (costs.get(hashOf(next)) ?? Infinity)) continue;
      costs.set(hashOf(next), cost);
      before.set(hashOf(next), here);
      if (!open.some((one) => isSameCell(one, next))) open.push(next);
    }
  }
  const way: CellPosition[] = [];
  for (let cell: CellPosition | undefined = to; cell && !isSameCell(cell, from); cell = before.get(hashOf(cell))) way.unshift(cell);
  return before.has(hashOf(to)) ? way : [];
}

/** One of the free cells of the hall that are as near as any. With `isNear`, one or two steps further will do, so that people who get up together spread. */
export function getNearestFreePosition(
  from: CellPosition,
  isTaken: (cell: CellPosition) => boolean,
  isNear: boolean,
  random: Random,
): CellPosition {
  const away = (cell: CellPosition) => Math.max(Math.abs(cell.rowId - from.rowId), Math.abs(cell.columnId - from.columnId));
  const free = hall.filter((cell) => !isTaken(cell));
  const nearest = Math.min(...free.map(away)) + (isNear ? 1 : 0);
  return random.pick(free.filter((cell) => away(cell) <= nearest)) ?? EMPTY;
}
