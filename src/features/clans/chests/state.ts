/** The chests of the clan's week, as the player last heard of them. */

import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { asMember, type ClanChestCycle, ClanChestsEligible, Clans, getChests, LeaguePointsReceived, ownClanOf } from '../clans/api.ts';
import { getUserNextChest, userIn } from './model.ts';

/** With so many points the player has a chest that they didn't have when the cycle was asked for. */
export function isNextChestAvailable(cycle: ClanChestCycle | undefined, userId: string, points: number): boolean {
  const next = cycle && getUserNextChest(cycle, userIn(cycle, userId)?.points ?? 0);
  return next !== undefined && points >= next.fromUserPoints;
}

const askForChests = (host: Host): Promise<ClanChestCycle | undefined> => asMember(host, () => getChests(host));

/** Other members earn points, too. */
const freshMs = 60_000;
/** Nothing for who is in no clan. When the server doesn't answer, the last one stays. */
export const clanChests = live<ClanChestCycle | undefined>(
  { ask: askForChests },
  {
    growsWithPlayer: true,
    movedBySpins: true,
    freshUntil: (cycle) => Math.min(cycle?.cycleEndTimestampUtc || Infinity, clock.now() + freshMs),
    follow(now, session) {
      const { userId } = session.get(IGameSession);
      session.on(Clans.statusesChanged, ({ statuses, before }) => {
        if (ownClanOf(statuses).clanId !== ownClanOf(before).clanId) now.renew();
      });
      session.on(LeaguePointsReceived, async ({ userBalance }) => {
        const cycle = now.isKnown ? now.value : undefined;
        if (isNextChestAvailable(cycle, userId, userBalance)) await now.refresh();
      });
      session.on(ClanChestsEligible, () => now.renew());
    },
  },
);

/** False when the server doesn't tell, or the player is in no clan. */
export const refreshClanChests = async (host: Host): Promise<boolean> =>
  (await host.attempt(host.get(clanChests).refreshOrFail())) !== undefined;
