import type { ListNode } from '../engine/input/list.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import type { Host } from '../runtime/host.ts';

/** Moves a bar down its track as the list is scrolled, and hides both where there is nothing to scroll. */
export function scrollBar(host: Host, list: ListNode, bar: SceneNode): void {
  const track = bar.parent!;
  const show = () => {
    track.visible = list.end > 0;
    bar.y = ((track.height - bar.height) * list.scroll) / (list.end || 1);
  };
  host.on(list.scrolled, show);
  host.on(list.ranged, show);
  show();
}
