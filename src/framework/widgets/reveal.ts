import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { isInView } from '../views/nodes.ts';
import { widgetAnchor, widgetAskForFocus, WidgetCell, type WidgetFocus } from './tile.ts';
import { isNamed, type WidgetName, widgets } from './widget.ts';

const isTile = ({ id }: SceneNode) => id === WidgetCell.parts.content.id;

/** A panel that hasn't shown the widget after so many frames won't. A slow device needs as many as a fast one, but more time. */
const longestFrames = 120;

/** Has the panels bring a widget into view, and waits until it is there. Answers its node, or none where no panel shows it. */
export async function bringIntoView(host: Host, focus: WidgetFocus): Promise<SceneNode | undefined> {
  const find = () => widgetAnchor(host, focus.widget);
  const isThere = (node = find()) => node !== undefined && isInView(node) && (!focus.opensTab || isTile(node));
  host.get(widgetAskForFocus).emit(focus);
  for (let frame = 0; frame < longestFrames && !isThere(); frame++) await host.next(host.get(IFrames));
  return find();
}

const askAgainMs = 300;

/**
 * Opens the list beside the reels where this widget stands, as soon as it is there. The list builds only the tiles in view,
 * and a tab that is closed stands for all that is in it. One that is still being built hears nobody, so it is asked again.
 */
export async function revealWidget(host: Host, widget: WidgetName): Promise<void> {
  await reaches(host, host.get(widgets), (all) => all.some((one) => isNamed(one, widget)));
  const ask = () => host.get(widgetAskForFocus).emit({ widget, opensTab: true });
  ask();
  for (let node = widgetAnchor(host, widget); !node || !isTile(node); node = widgetAnchor(host, widget)) {
    await host.delay(askAgainMs);
    ask();
  }
}
