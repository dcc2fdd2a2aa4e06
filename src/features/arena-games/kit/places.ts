import { changePlace, type Place } from '../../../engine/layout/layout.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';

/** One more place like one of a scene, beside it: for boards that turn out larger than they are drawn. */
export function placeLike(model: SceneNode, id: string, change: Partial<Place> = {}): SceneNode {
  const place = Object.assign(new SceneNode(model.game), { id, layout: model.layout });
  changePlace(place, 'all', change);
  model.parent!.add(place);
  return place;
}
