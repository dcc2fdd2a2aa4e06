/** The side bar of machines for players who don't have the side panel yet: one feature's panel at a time, and a tab for each. */

import type { Art } from '../../framework/views/dynamic-art.ts';
import type { Content } from '../../framework/widgets/widget.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../runtime/host.ts';
import { OwnedList, type Watchable } from '../../runtime/observable.ts';

/** The most important first. */
export const leftPanelTypes = ['WIDGETS', 'HIDDEN_OBJECTS', 'SNAKE_AND_LADDER', 'ON_BOARDING_PROGRESS'] as const;
export type LeftPanelType = (typeof leftPanelTypes)[number] | 'NOTHING';

export interface ShowMe {
  readonly panelType: LeftPanelType;
  /** While this one is open, nothing happens. */
  readonly blockedPanelType?: LeftPanelType;
  readonly panelShownAction?: () => void;
  /** The panel stays in front until this is over. */
  readonly panelTask: Promise<unknown>;
  /** Asked in the end: whether to return to the panel that was open before. */
  readonly switchBack?: () => boolean;
}

export const MachinesLeftSidePanel = topic('MACHINES_LEFT_SIDE_PANEL', {
  hideAllPanels: event('LEFT_PANEL_HIDE_ALL_PANEL'),
  setHighestPriority: event<string>('SET_HIGHEST_PRIORITY_FOR_LEFT_SIDE_PANEL'),
  /** The machine is closing, and the bar with it. */
  contentReleased: event('LEFT_SIDE_PANEL_PLACE_HOLDER_CONTENT_RELEASED'),
  showMe: request<ShowMe>('LEFT_PANEL_SHOW_ME'),
});

export interface LeftPanel {
  readonly type: LeftPanelType;
  readonly icon: Art;
  readonly content: Content;
  /** It has a tab while this is true; always unless said. */
  readonly isOpen?: (host: Host) => Watchable<boolean>;
}
export const leftPanels = perSession(() => new OwnedList<LeftPanel & { readonly owner: Host }>());

/** `game: [leftPanel({ type: 'HIDDEN_OBJECTS', icon, content: showHints })]` */
export const leftPanel =
  (panel: LeftPanel): Flow =>
  (owner) =>
    owner.get(leftPanels).add(owner, { ...panel, owner });
