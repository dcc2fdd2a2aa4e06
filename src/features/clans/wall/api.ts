import { event, request, topic } from '../../../runtime/bus.ts';

/** The clan's chat. */
export const ClanWall = topic('GB.ClanWall', {
  /** Messages that the player has not read, as a text; empty where nobody knows. */
  unreadCount: request<void, { totalUnreadCount: string }>('GetTotalUnreadCount', { totalUnreadCount: '' }),
  unreadCountChanged: event<{ readonly WallId: string; readonly ChannelsToCountList: readonly unknown[] }>('ClanWallUnreadCountersInfo'),
  /** The player has left this clan. */
  clanLeft: event<{ clanId: string }>('ClanLeft'),
});
