/*
 * Builds the wall's row of tabs and keeps captions, highlight and unread badges in step with what
 * changes. The chosen tab lives in the caller's `tab` observable, which a tap here writes; counts
 * and caption texts live in two observables of this function. Rows watch all three, so they can be
 * shown before the server has answered, with fallback captions and no counts, and fill in later.
 * Counts come from one request and from events, both through `unread`.
 */
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { type DynamicAsset, optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { sum } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { ClanWall, type WallChannelUnreadCount } from './api.ts';
import { wallChannels } from './messages.ts';
import { WallSettings } from './settings.ts';
import type { WallViewModel } from './view-model.ts';
import { TabView, type WallView } from './view.ts';

/** One for each set of channels, with what waits there unread. */
export async function wallTabs(host: Host, view: WallView, model: WallViewModel, tab: Observable<string>, wallId: string): Promise<void> {
  const unread = new Observable<readonly WallChannelUnreadCount[]>([]);
  host.on(ClanWall.unreadCountChanged, ({ WallId, ChannelsToCountList: counts }) => {
    // The event's list replaces the former one whole, so a channel that it leaves out counts as
    // having nothing unread.
    if (WallId === wallId) unread.value = counts;
  });
  /** The operators may call them otherwise. */
  const texts = new Observable<DynamicAsset | undefined>(undefined);

  const tabs = rows(host, view.tabs, TabView, (row, { id }: { id: string }, me) => {
    texts.watch(me, (asset) => (row.name.text = words(me, asset?.text(id) ?? `wall_tab_${id}`)));
    // Asking the model, not the tab's own list, lets the first tab also count channels that no tab
    // names.
    const waiting = () => unread.value.filter(({ channel }) => model.isChannelInTab(id, channel)).map(({ unreadCount }) => unreadCount);
    // With 2 and 3 unread in its channels a tab shows 5, but 0 while it is the chosen one.
    const showUnread = () => showBadge(row.badge, tab.value === id ? 0 : sum(waiting()));
    unread.watch(me, showUnread);
    tab.watch(me, (now) => {
      row.look.state = now === id ? 'on' : 'off';
      // The badge depends on the choice too, and `unread` doesn't change when the player switches
      // tabs.
      showUnread();
    });
  });
  tabs.show(model.tabs.map((id) => ({ id })));
  host.on(tabs.tapped, ([, { id }]) => void (tab.value = id));
  unread.value = (await host.ask(ClanWall.unreadCounters, { channels: wallChannels, wallId })).ChannelsToCountList;
  const { WALL_MAIN_ASSET_ID: assetId } = host.get(WallSettings);
  // Without an asset id the captions stay with the words under `wall_tab_` and the tab's id.
  if (assetId) texts.value = await optionalAsset(host, assetId);
}
