/*
 * Joins the wall to the rest of the game: it answers what others ask of `ClanWall`, starts the
 * followers of counters, bonuses and trades, and adds the wall's page to the clan. In the lobby
 * the unread messages are counted again.
 */
import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { clanPage } from '../clans/api.ts';
import { tellOfBonuses } from './actions.ts';
import { ClanWall } from './api.ts';
import { followCounters, recount, totalUnreadCount, unreadCounters } from './counters.ts';
import { WallServer } from './server.ts';
import { activeRequests, askForItem, pickTrades, tellWhoCanHelp } from './trades.ts';
import { wallPage } from './wall.ts';

export default feature({
  always: [
    answer(ClanWall, {
      unreadCount: totalUnreadCount,
      unreadCounters,
      // Gives true once the request resolves, without looking at its answer; the quiet one differs
      // in `isCounted` and gives nothing.
      sendStatus: async (host, line) => (await host.ask(WallServer.sendStatus, { ...line, isCounted: true }), true),
      sendStatusQuietly: async (host, line) => void (await host.ask(WallServer.sendStatus, { ...line, isCounted: false })),
      askFor: askForItem,
      asks: (host, { feature }) => activeRequests(host, feature),
    }),
    followCounters,
    tellOfBonuses,
    tellWhoCanHelp,
    ...pickTrades,
    clanPage({ id: 'WALL', caption: 'clans_page_WALL', icon: 'Clans/Navigation/WALL', open: wallPage }),
  ],
  lobby: [recount],
});
