import type { ListNode } from '../../engine/input/list.ts';
import type { SliderNode } from '../../engine/input/slider.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';

interface ScrollBar {
  readonly scrollBar: SceneNode;
  readonly knob: SliderNode;
  readonly back: SceneNode;
  readonly on: SceneNode;
}

/** How much of the hall a click on an arrow moves on: what was seen last is seen first. */
const page = 0.8;

/** For players with a mouse, who can't push the hall. It comes when the mouse first moves. */
export async function scrollBar(host: Host, list: ListNode, { scrollBar, knob, back, on }: ScrollBar): Promise<void> {
  await host.next(list.game.touches.hovered);
  const show = () => {
    scrollBar.visible = list.end > 0;
    knob.value = list.scroll / (list.end || 1);
    back.enabled = list.scroll > 0;
    on.enabled = list.scroll < list.end;
  };
  host.on(list.scrolled, show);
  host.on(list.ranged, show);
  show();
  host.on(knob.changed, (part) => (list.scroll = part * list.end));
  host.on(back.tapped, () => list.scrollTo(list.scroll - page * list.width));
  host.on(on.tapped, () => list.scrollTo(list.scroll + page * list.width));
}
