import type { Vector2D } from '../../../engine/nodes/values.ts';
import type { ArenaState } from './server.ts';

/** The board that comes after a cleared one: after the last of a cycle its first. */
export const nextBoard = ({ currentBoard, totalBoards }: Pick<ArenaState['cycle'], 'currentBoard' | 'totalBoards'>): number =>
  totalBoards > 0 ? (currentBoard % totalBoards) + 1 : 1;

/** How a rocket whose picture looks to the left stands on its way, upright to both sides. */
export const flightModel = (from: Vector2D, to: Vector2D) => ({
  scaleX: -1,
  scaleY: from.x <= to.x ? 1 : -1,
  angle: (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI,
});
