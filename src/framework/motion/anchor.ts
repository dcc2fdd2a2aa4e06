import { byHand, SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { Screen } from '../screen/screen.ts';
import { middleIn } from './motion.ts';

/** A node without size over everything, where the middle of another one is now: things can still fly from there when that one has gone. */
export function createAnchorOver(host: Host, node: SceneNode): SceneNode {
  const { flights } = host.get(Screen);
  const anchor = host.own(Object.assign(new SceneNode(node.game), { layout: byHand }, middleIn(flights, node)));
  flights.add(anchor);
  return anchor;
}
