import type { SceneNode } from '../engine/nodes/node.ts';
import { middleIn } from '../framework/motion/motion.ts';
import { move, type Step } from '../runtime/steps.ts';

/** A figure belongs to the place where it stands, also when the screen turns. */
export function stand(figure: SceneNode, place: SceneNode): void {
  place.add(figure);
  Object.assign(figure, { x: 0, y: 0 });
}

export const travel =
  (figure: SceneNode, place: SceneNode, ms: number): Step =>
  () => {
    const [from, to] = [middleIn(place, figure), middleIn(place, place)];
    stand(figure, place);
    Object.assign(figure, { x: from.x - to.x, y: from.y - to.y });
    return move(figure, { x: 0, y: 0 }, ms);
  };
