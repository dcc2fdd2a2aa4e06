import type { SceneNode } from '../../engine/nodes/node.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { tipRooms } from '../../framework/toolkit/tip-position.ts';
import type { Host } from '../../runtime/host.ts';
import { nodesOf } from './nodes.ts';

/**
 * Tips for what stands round the reels lie on the reels, and cover neither the win nor the widgets, the jackpots and the upper bar:
 * upright above the win, below which the widgets stand side by side, and else above the panel or beside their column.
 */
export function keepTipsOnReels(host: Host, root: SceneNode): void {
  const [screen, rooms] = [host.get(Screen), host.get(tipRooms)];
  const { win, panel, sides, guestsDrawer, guestsBtn } = nodesOf(root, 'win', 'panel', 'sides', 'guestsDrawer', 'guestsBtn');
  rooms.add(host, { root, edge: () => (screen.isUpright ? win : undefined) });
  rooms.add(host, { root: panel, edge: () => (screen.isUpright ? undefined : panel) });
  rooms.add(host, { root: sides, isColumn: () => !screen.isUpright });
  rooms.add(host, { root: guestsDrawer, door: () => (guestsDrawer.state === 'closed' ? guestsBtn : undefined) });
}
