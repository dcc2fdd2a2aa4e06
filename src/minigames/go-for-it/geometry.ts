/** The hand lies on the upper arc of a large circle. Angles grow to the left. */

import type { Vector2D } from '../../engine/nodes/values.ts';
import { clamp } from '../../runtime/numbers.ts';

export interface Arc extends Vector2D {
  readonly radius: number;
}

/** Where so many cards lie round the middle, from the left. The indent keeps the middle one apart. */
export function createTargetPositions(count: number, centre: number, cardWidth: number, indent: number): number[] {
  const middle = Math.trunc(count / 2);
  const positions = Array.from({ length: count }, () => centre);
  for (let i = 0; i < middle; i++) {
    const away = (middle - i) * cardWidth + indent;
    positions[i] = centre - away;
    positions[count - 1 - i] = centre + away;
  }
  return positions;
}

export const xPosToAngleRadian = (a: number, b: number, radius: number): number => Math.asin(clamp((b - a) / radius, -1, 1));
export const radianToDegree = (angle: number): number => (180 * angle) / Math.PI;

/** The upper left corner of a card that stands on the arc. */
export const calculatePosition = (cardWidth: number, angle: number, { x, y, radius }: Arc): Vector2D => ({
  x: Math.trunc(x - radius * Math.sin(angle) - (Math.cos(angle) * cardWidth) / 2),
  y: Math.trunc(y - radius * Math.cos(angle) + (Math.sin(angle) * cardWidth) / 2),
});
