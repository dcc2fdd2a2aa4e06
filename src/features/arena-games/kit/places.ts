import { changePlace, type Place } from '../../../engine/layout/layout.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';

const shapes = ['wide', 'narrow', 'upright'] as const;

/** Lets a node stand the same way on every shape of screen. */
export function movePlace(node: SceneNode, change: Partial<Place>): void {
  for (const shape of shapes) changePlace(node, shape, change);
}

/** One more place like one of a scene, beside it: for boards that turn out larger than they are drawn. */
export function placeLike(model: SceneNode, id: string, change: Partial<Place> = {}): SceneNode {
  const place = Object.assign(new SceneNode(model.game), { id, layout: model.layout });
  movePlace(place, change);
  model.parent!.add(place);
  return place;
}
