import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import { type Host, IFrames, perSession } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { OwnedList } from '../../runtime/observable.ts';
import { middleIn } from '../motion/motion.ts';
import { isInView, liesIn } from '../views/nodes.ts';

/** Units that a tip keeps from its target and from the edges of the screen. */
const [gap, edge] = [18, 24];

/** Where things stand close together, a tip for one of them would cover its neighbours. */
interface TipRoom {
  readonly root: SceneNode;
  /** Tips for what lies in `root` stand above the upper edge of this node. None while they may stand anywhere. */
  readonly edge?: () => SceneNode | undefined;
  /** Such tips stand beside their target, towards the middle of the screen, and no higher or lower than `root`. */
  readonly isColumn?: () => boolean;
  /** While this is there, all of `root` waits behind it, and tips point at it instead. */
  readonly door?: () => SceneNode | undefined;
}
export const tipRooms = perSession(() => new OwnedList<TipRoom>());
/** Above this node lies what players need, maybe only on some screens: tips for its parts stand below them. */
export const keepTipsBelow = (host: Host, root: SceneNode, isNeeded = () => true): void =>
  void host.get(tipRooms).add(host, { root, edge: () => (isNeeded() ? root.game.screen : undefined) });

/** All that have a place beside something, also while they are hidden. */
export const placedTips = perSession(() => new OwnedList<SceneNode>());

const roomsOf = (host: Host, node: SceneNode) => host.get(tipRooms).value.filter(({ root }) => liesIn(root, node));
/** What the node waits behind, if it does. */
export const doorOf = (host: Host, node: SceneNode): SceneNode | undefined => roomsOf(host, node).flatMap(({ door }) => door?.() ?? [])[0];

function roomFor(host: Host, wanted: SceneNode) {
  const target = doorOf(host, wanted) ?? wanted;
  const around = roomsOf(host, target);
  const [edge] = around.flatMap(({ edge }) => edge?.() ?? []);
  const [column] = around.flatMap(({ root, isColumn }) => (isColumn?.() ? root : []));
  return { box: target.bounds(), lowest: edge?.bounds().y ?? Infinity, column: column?.bounds() };
}

/**
 * Keeps a tip above its target, or below it where it has no room above and more below, and always on the screen, also while the
 * target moves. For what stands in a column it stands beside that, unless that is too wide.
 * When the target is gone, such as with the turn of a phone, so is the tip; while a list has scrolled it away, nobody sees the tip.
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
    const { box, lowest, column } = roomFor(host, target);
    const now = [...Object.values(column ?? {}), ...Object.values(box), lowest, tip.width, tip.height, screen.width, screen.height];
    if (now.some((value, i) => value !== seen[i])) at = (column && findBeside(box, column)) ?? findAbove(box, lowest);
    seen = now;
    tip.place(at.x, at.y, tip.width, tip.height); // the layout may have taken it elsewhere
  };
  const findAbove = (box: Rectangle, lowest: number) => {
    const [top, bottom] = [0, box.height].map((down) => screen.fromScreen({ x: box.x + box.width / 2, y: box.y + down }));
    const floor = Math.min(top!.y, screen.fromScreen({ x: 0, y: lowest }).y);
    const [above, below] = [floor, screen.height - bottom!.y].map((room) => room - gap - tip.height - edge);
    const isBelow = above! < 0 && below! > above!;
    const middle = clamp(top!.x, edge + tip.width / 2, screen.width - edge - tip.width / 2);
    const x = clamp(top!.x - middle, -tip.width / 2 + edge, tip.width / 2 - edge);
    if (arrow) Object.assign(arrow, { x, y: isBelow ? -tip.height - 2 * hangs : 0, angle: isBelow ? 180 : 0 });
    return { x: middle, y: isBelow ? bottom!.y + gap + tip.height / 2 : floor - gap - tip.height / 2 };
  };
  const findBeside = (box: Rectangle, column: Rectangle) => {
    const [start, end] = [0, 1].map((part) => screen.fromScreen({ x: box.x + part * box.width, y: box.y + part * box.height }));
    const [top, bottom] = [column.y, column.y + column.height].map((y) => screen.fromScreen({ x: 0, y }).y);
    const [across, down] = [tip.width / 2, tip.height / 2];
    const side = start!.x + end!.x < screen.width ? 1 : -1;
    const x = (side > 0 ? end! : start!).x + side * (gap + across);
    if (x < across || x > screen.width - across) return undefined;
    const middle = (start!.y + end!.y) / 2;
    const y = clamp(middle, top! + down, bottom! - down);
    const points = clamp(middle - y, edge - down, down - edge);
    if (arrow) Object.assign(arrow, { x: -side * (across + hangs), y: points - down - hangs, angle: side * 90 });
    return { x, y };
  };
  let wasInView = true;
  const follow = () => {
    const isThere = isInView(target);
    if (isThere !== wasInView) tip.hidden = !(wasInView = isThere);
    if (tip.visible && !tip.hidden) stand();
  };
  follow();
  host.get(placedTips).add(host, tip);
  host.on(host.get(IFrames), () => (target.isDisposed ? host.end() : follow()));
}
