/** From the flat floor to the screen, and where people look. */

import type { Vector2D } from '../../../../engine/nodes/values.ts';
import type { Random } from '../../../../runtime/random.ts';
import type { CellPosition } from './floor.ts';

/** A point of the flat floor as it is drawn; `offset` is where the far corner lies. */
export const cartesianCoordinatesToIsometric = ({ x, y }: Vector2D, offset: number): Vector2D => ({ x: x + offset - y, y: (x + y) / 2 });
export const isometricToCartesian = ({ x, y }: Vector2D, offset: number): Vector2D => ({
  x: (2 * y + (x - offset)) / 2,
  y: (2 * y - (x - offset)) / 2,
});

export const directions = ['NORTH_WEST', 'SOUTH_WEST', 'NORTH_EAST', 'SOUTH_EAST', 'WEST', 'EAST', 'NORTH', 'SOUTH'] as const;
export type CharacterDirection = (typeof directions)[number];

/** Where somebody looks who takes this step. On the plane of the points x runs to the north east, and y to the south east. */
export function getCharacterDirection(from: Vector2D, to: Vector2D): CharacterDirection {
  const [x, y] = [to.x - from.x, to.y - from.y];
  if (Math.abs(y) <= 1) {
    if (x < 0) return 'SOUTH_WEST';
    if (x > 0) return 'NORTH_EAST';
  } else if (Math.abs(x) <= 1) {
    return y < 0 ? 'NORTH_WEST' : 'SOUTH_EAST';
  } else if (x < 0) return y < 0 ? 'WEST' : 'SOUTH';
  else return y < 0 ? 'NORTH' : 'EAST';
  return 'SOUTH_EAST';
}
const planeOf = ({ rowId, columnId }: CellPosition): Vector2D => ({ x: -100 * rowId, y: 100 * columnId });
export const directionOfStep = (from: CellPosition, to: CellPosition): CharacterDirection =>
  getCharacterDirection(planeOf(from), planeOf(to));

/** As the lift shows it. */
export const getViewFloor = (floor: string): string => floor.padStart(6, '0');

/** Some of the floors that the lift passes on its way up to `target`, about `count`. */
export function generateFakeFloors(target: number, count: number, random: Random): number[] {
  if (target === 1) return [1];
  const step = target < count ? 1 : Math.ceil(target / count);
  const floors: number[] = [];
  for (let lower = 1; lower < target; lower += step) floors.push(random.nextInRange(lower, Math.min(lower + step, target)));
  return floors;
}
