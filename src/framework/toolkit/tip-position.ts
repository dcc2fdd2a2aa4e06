import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import { type Host, IFrames, perSession } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { OwnedList } from '../../runtime/observable.ts';
import { middleIn } from '../motion/motion.ts';
import { liesIn } from '../views/nodes.ts';

/** Units that a tip keeps from its target and from the edges of the screen. */
const [gap, edge] = [18, 24];

interface TipFloor {
  readonly root: SceneNode;
  /** None while tips may stand anywhere. */
  readonly edge: () => SceneNode | undefined;
}
/** Where things stand close together, a tip would cover its target's neighbours: in `root` it stands above the upper edge of `edge`. */
export const tipFloors = perSession(() => new OwnedList<TipFloor>());
/** Above this node lies what players need: tips for its parts stand below them. */
export const keepTipsBelow = (host: Host, root: SceneNode): void =>
  void host.get(tipFloors).add(host, { root, edge: () => root.game.screen });

function floorOf(host: Host, target: SceneNode): number {
  const edge = host
    .get(tipFloors)
    .value.find(({ root }) => liesIn(root, target))
    ?.edge();
  return edge ? edge.bounds().y : Infinity;
}

/**
 * Keeps a tip above its target, or below it where there is no room, and always on the screen, also while the target moves.
 * When the target is gone, such as with the turn of a phone, so is the tip.
 * A node "arrow", which the scene hangs under the tip's lower edge, points at the target.
 */
export function keepBeside(host: Host, tip: SceneNode, target: SceneNode): void {
  settle(tip.game); // its size is known only now
  const screen = tip.parent!;
  const arrow = tip.find('arrow');
  const hangs = arrow ? middleIn(tip, arrow).y - tip.height : 0; // below the lower edge, also when the tip gets higher
  let seen: readonly number[] = [];
  let at = { x: 0, y: 0 };
  const stand = () => {
    const box = target.bounds();
    const lowest = floorOf(host, target);
    const now = [box.x, box.y, box.width, box.height, lowest, tip.width, tip.height, screen.width, screen.height];
    if (now.some((value, i) => value !== seen[i])) find(box, lowest);
    seen = now;
    tip.place(at.x, at.y, tip.width, tip.height); // the layout may have taken it elsewhere
  };
  const find = (box: Rectangle, lowest: number) => {
    const [top, bottom] = [0, box.height].map((down) => screen.fromScreen({ x: box.x + box.width / 2, y: box.y + down }));
    const floor = Math.min(top!.y, screen.fromScreen({ x: 0, y: lowest }).y);
    const isBelow = floor - gap - tip.height < edge;
    const middle = clamp(top!.x, edge + tip.width / 2, screen.width - edge - tip.width / 2);
    at = { x: middle, y: isBelow ? bottom!.y + gap + tip.height / 2 : floor - gap - tip.height / 2 };
    if (!arrow) return;
    arrow.x = clamp(top!.x - middle, -tip.width / 2 + edge, tip.width / 2 - edge);
    arrow.y = isBelow ? -tip.height - 2 * hangs : 0;
    arrow.scaleY = isBelow ? -1 : 1;
  };
  stand();
  host.on(host.get(IFrames), () => {
    if (target.isDisposed) host.end();
    else if (tip.visible) stand();
  });
}
