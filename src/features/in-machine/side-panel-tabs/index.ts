/*
 * Ties the side panel's tabs, marks, info pages and reminder to their lifetimes: some run always,
 * the others start with each game.
 */
import { feature } from '../../../framework/feature.ts';
import { sidePanelTab } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { dealsTab } from './deals.ts';
import { inappNotifications, unmarkReadNews } from './inapps.ts';
import { panelInfo, panelPages } from './info.ts';
import { dealsReminder } from './reminder.ts';
import { offerOnArrival, slotsTab } from './slots.ts';

/**
 * Hands the game's host to the tab as the owner, so that what a tap opens is bound to the game and
 * not to the panel.
 */
const offersTab = (host: Host) => sidePanelTab({ panel: 'offers', content: dealsTab(host) })(host);

export default feature({
  always: [inappNotifications, panelInfo, panelPages, offerOnArrival],
  game: [unmarkReadNews, offersTab, sidePanelTab({ panel: 'slots', content: slotsTab }), dealsReminder],
});
