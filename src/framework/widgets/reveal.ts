import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { widgetAskForFocus, widgetShown } from './tile.ts';
import { isNamed, type WidgetName, widgets } from './widget.ts';

/** Opens the list beside the reels where this widget stands, as soon as it is there. The list builds only the tiles in view. */
export async function revealWidget(host: Host, widget: WidgetName): Promise<void> {
  await reaches(host, host.get(widgets), (all) => all.some((one) => isNamed(one, widget)));
  host.get(widgetAskForFocus).emit({ widget, opensTab: true });
  await widgetShown(host, widget);
}
