import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { middleIn } from '../motion/motion.ts';

/** Units that a tip keeps from its target and from the edges of the screen. */
const [gap, edge] = [18, 24];

/**
 * Keeps a tip above its target, or below it where there is no room, and always on the screen, also while the target moves.
 * A node "arrow", which the scene hangs under the tip's lower edge, points at the target.
 */
export function keepBeside(host: Host, tip: SceneNode, target: SceneNode): void {
  settle(tip.game); // its size is known only now
  const screen = tip.parent!;
  const arrow = tip.find('arrow');
  const arrowAt = arrow ? middleIn(tip, arrow).y : 0;
  const stand = () => {
    const box = target.bounds();
    const [top, bottom] = [0, box.height].map((down) => screen.fromScreen({ x: box.x + box.width / 2, y: box.y + down }));
    const isBelow = top!.y - gap - tip.height < edge;
    const middle = clamp(top!.x, edge + tip.width / 2, screen.width - edge - tip.width / 2);
    tip.place(middle, isBelow ? bottom!.y + gap + tip.height / 2 : top!.y - gap - tip.height / 2, tip.width, tip.height);
    if (!arrow) return;
    arrow.x = clamp(top!.x - middle, -tip.width / 2 + edge, tip.width / 2 - edge);
    arrow.y = isBelow ? tip.height - 2 * arrowAt : 0;
    arrow.scaleY = isBelow ? -1 : 1;
  };
  stand();
  host.on(host.get(IFrames), stand);
}
