import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Rectangle } from '../../../engine/nodes/values.ts';

/** What was touched, and where it lay. */
export interface Interaction {
  readonly id: string;
  readonly boundingRect: Rectangle | undefined;
}

const sides = ['x', 'y', 'width', 'height'] as const;

/** Lets through what has not been touched yet where it lies now. */
export const unvisited =
  (history: readonly Interaction[]) =>
  (element: Interaction): boolean =>
    !history.some(
      ({ id, boundingRect }) => id === element.id && sides.every((side) => boundingRect?.[side] === element.boundingRect?.[side]),
    );

const isEnabled = (node: SceneNode): boolean => node.enabled && (!node.parent || isEnabled(node.parent));

/** Somebody waits for it to be touched, and neither it nor anything around it is switched off. */
export const isClickable = (node: SceneNode): boolean =>
  node.width > 0 &&
  node.height > 0 &&
  (node.press?.tapped.used || (node.touch !== node.press && node.touch?.presses)) === true &&
  isEnabled(node);

export function isVisibleInRect(node: SceneNode, { x, y, width, height }: Rectangle): boolean {
  if (!node.visible || node.width <= 0 || node.height <= 0) return false;
  const box = node.bounds();
  return box.x < x + width && box.x + box.width > x && box.y < y + height && box.y + box.height > y;
}
