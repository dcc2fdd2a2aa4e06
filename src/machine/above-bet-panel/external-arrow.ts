import type { SceneNode } from '../../engine/nodes/node.ts';
import { build, button, sceneView, states } from '../../framework/views/view.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import { AboveBetPanelEvents } from './api.ts';

const ButtonView = sceneView('BottomBarInSlotFacelift/AboveBetPanelV2/sceneExternalArrow.object', {
  button: button('externalArrowBtn'),
  arrow: states('externalArrow', 'arrowUp', 'arrowDown'),
});

/** A finger on one of them is not beside the panel. */
export const externalArrows = perSession(() => new OwnedList<SceneNode>());

/** Stands in the bar and mirrors the panel. */
export async function externalArrow(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, ButtonView, into);
  view.button.visible = false;
  view.arrow.state = 'arrowUp';
  host.on(AboveBetPanelEvents.opened, () => void (view.arrow.state = 'arrowDown'));
  host.on(AboveBetPanelEvents.closed, () => void (view.arrow.state = 'arrowUp'));
  host.on(AboveBetPanelEvents.externalArrow, (visibility) => void (view.button.visible = visibility === 'Show'));
  host.on(view.button.tapped, () => host.publish(AboveBetPanelEvents[view.arrow.state === 'arrowUp' ? 'open' : 'close']));
  host.get(externalArrows).add(host, view.button);
}
