/** The player's panel on the left of the reels. A feature's `widget` shows there by itself; here is what goes further. */

import { hasFlag } from '../../framework/feature.ts';
import type { Content } from '../../framework/widgets/widget.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../runtime/host.ts';
import { OwnedList, type Watchable } from '../../runtime/observable.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';
import { openEntries } from './open-entries.ts';
import type { PanelId } from './state.ts';

export { SidePanelOutlet } from './canvas.ts';
export { inappAnchors, type Notification, notify, removeNotification, sidePanelNotifications } from './notifications.ts';
export { expandInPanel } from './widgets.ts';
export { isTabActive, type PanelId, sidePanelState } from './state.ts';

/** Whether machines have the panel. Without it, features stand in the older side bar. */
export const isSidePanelActive = (host: Host): boolean => hasFlag(host, 'gb20MachinePanelMain');

export const SidePanel = topic('MACHINE_SIDE_PANEL', {
  /** Opens the missions, and brings this one into view. */
  showMission: event<{ missionId: string }>('ShowMission'),
  /** Tells how the panel is used. Answered only where there are pages about it. */
  openInfo: request('OpenPanelInfo'),
  /** The panel shines while the bets of the machine are boosted. */
  betBoosterShown: event('BetBoosterShown'),
  betBoosterHidden: event('BetBoosterHidden'),
});

export interface SidePanelTab {
  readonly panel: PanelId;
  /** Fills the room beside the tabs: 116 wide, or 132 high on an upright screen. */
  readonly content: Content;
  /** The tab is there while this is true; always unless said. */
  readonly isOpen?: (host: Host) => Watchable<boolean>;
  /** The number on the tab while another one is open, beside that of its notifications. */
  readonly dots?: (host: Host) => Watchable<number>;
  /** While another tab is open, what these widgets tell and collect goes to this one. */
  readonly widgetTypes?: readonly WidgetType[];
}
export type OwnedTab = SidePanelTab & { readonly owner: Host };
export const sidePanelTabs = perSession(() => new OwnedList<OwnedTab>());

/** Gives a tab of the panel its content: `always: [sidePanelTab({ panel: 'gifts', content: showGifts })]`. */
export const sidePanelTab =
  (tab: SidePanelTab): Flow =>
  (owner) =>
    owner.get(sidePanelTabs).add(owner, { ...tab, owner });

/** Whether the player has something behind this tab now. */
export function hasPanel(host: Host, wanted: PanelId): boolean {
  const me = host.child();
  const open = openEntries(me, host.get(sidePanelTabs)).value;
  me.end();
  return open.some(({ panel }) => panel === wanted);
}
