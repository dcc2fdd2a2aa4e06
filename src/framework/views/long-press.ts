import { Touches } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { every } from '../../runtime/signal.ts';

/** While a finger rests on the node, repeats what a tap does, until it answers false or the finger is lifted. */
export function repeatOnLongPress(host: Host, node: SceneNode, action: () => boolean, everyMs = 100): void {
  host.on(node.held, () => {
    const pressed = host.child();
    pressed.on(host.get(Touches).ended, () => pressed.end());
    pressed.on(every(everyMs), () => action() || pressed.end());
  });
}
