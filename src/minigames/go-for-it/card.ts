/*
 * Builds one card and shows its face or its back, depending on whether the model has a picture for
 * the face.
 */
import type { SceneNode } from '../../engine/nodes/node.ts';
import { build, picture, sceneView, states, type ViewOf } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import type { CardModel } from './model.ts';

const Card = sceneView('Go4It/MainScreen/sceneGo4ItCard.object', {
  root: states('go4ItCard', 'back', 'front', 'turns'),
  front: picture('cardFront', 'fit'),
  back: picture('cardBack', 'fit'),
});
export type CardView = ViewOf<typeof Card>;

export const createCardView = (host: Host, into: SceneNode): Promise<CardView> => build(host, Card, into);

/** Without a face it lies on it. */
export function showCard({ root, front, back }: CardView, { frontUrl, backUrl }: CardModel): void {
  // Neither load is awaited, so the card takes its side at once and the pictures follow.
  void front.load(frontUrl);
  void back.load(backUrl);
  root.state = frontUrl ? 'front' : 'back';
}
