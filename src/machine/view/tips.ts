import type { SceneNode } from '../../engine/nodes/node.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { tipFloors } from '../../framework/toolkit/tip-position.ts';
import type { Host } from '../../runtime/host.ts';
import { nodeOf } from './nodes.ts';

/** Upright, the features' widgets stand side by side below the win: tips for them cover neither. */
export function keepTipsAboveWin(host: Host, root: SceneNode): void {
  const [screen, win] = [host.get(Screen), nodeOf(root, 'win')];
  host.get(tipFloors).add(host, { root, edge: () => (screen.isUpright ? win : undefined) });
}
