import type { ListNode } from '../../../engine/input/list.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Host } from '../../../runtime/host.ts';

/** Units by which the middle of the list is nearer to the book than its ends. In the older design the sets bend around the book. */
const depths = { V1: -16, V2: 16 };

/** The sets stand along a circle, on which they turn while the player scrolls. Answers how to put one there, by its place in the list. */
export function setsCircle(
  host: Host,
  list: ListNode,
  version: keyof typeof depths,
): (owner: Host, item: SceneNode, index: number) => void {
  const depth = depths[version];
  const items = new Map<SceneNode, number>();
  host.on(list.scrolled, () => {
    const { width, height, scroll } = list;
    const half = Math.max(width, height) / 2;
    for (const [item, index] of items) {
      const [start, end] = list.spanOf(index) ?? [0, 0];
      const away = Math.min(1, Math.abs(((start + end) / 2 - scroll - half) / half));
      item[height > width ? 'x' : 'y'] = depth * (0.5 - away ** 2);
    }
  });
  return (owner, item, index) => {
    items.set(item, index);
    owner.own(() => void items.delete(item));
  };
}
