import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { widgetAnchor, widgetAskForFocus, WidgetCell } from './tile.ts';
import { isNamed, type WidgetName, widgets } from './widget.ts';

const askAgainMs = 300;

/**
 * Opens the list beside the reels where this widget stands, as soon as it is there. The list builds only the tiles in view,
 * and a tab that is closed stands for all that is in it. One that is still being built hears nobody, so it is asked again.
 */
export async function revealWidget(host: Host, widget: WidgetName): Promise<void> {
  await reaches(host, host.get(widgets), (all) => all.some((one) => isNamed(one, widget)));
  while (widgetAnchor(host, widget)?.id !== WidgetCell.parts.content.id) {
    host.get(widgetAskForFocus).emit({ widget, opensTab: true });
    await host.delay(askAgainMs);
  }
}
