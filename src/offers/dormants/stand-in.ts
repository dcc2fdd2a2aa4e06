/** Who has not played for two weeks is welcomed for two days. */

import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { hears, LoggedIn, Spun } from '../../stand-in/events.ts';
import { onlyFor } from '../../stand-in/flags.ts';
import { coinsAndGems, grant, item } from '../../stand-in/inventory.ts';
import { machinesBetween } from '../../stand-in/machines.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days, hours } from '../../stand-in/time.ts';
import { DormantsServer } from './server.ts';

const longAbsence = days(14);
const welcomeLasts = days(2);
const machinesShown = 3;

/**
 * A new record counts as seen just now, so a first login finds no absence.
 */
export const dormantOf = keeps('dormant', () => ({ lastSeen: clock.now(), endsAt: 0, weeksAway: 0, isCollected: false }));

/**
 * Opens a new welcome with its presents uncollected. Only whole weeks count: 40 days / 7 gives 5.
 */
export function returnAfter(player: Player, away: number): void {
  Object.assign(dormantOf(player), { endsAt: clock.now() + welcomeLasts, weeksAway: Math.floor(away / days(7)), isCollected: false });
}
hears(LoggedIn, (player) => {
  const dormant = dormantOf(player);
  // Measured before lastSeen is moved on, or the absence would come out as nothing.
  const away = clock.now() - dormant.lastSeen;
  if (away >= longAbsence) returnAfter(player, away);
  dormant.lastSeen = clock.now();
});
// Playing counts as being there, for those who stay logged in over days. The record is written
// only when it is over an hour old, not at each spin.
hears(Spun, (player) => {
  if (clock.now() - dormantOf.peek(player).lastSeen > hours(1)) dormantOf(player).lastSeen = clock.now();
});

const isWelcomed = (player: Player) => clock.now() < dormantOf(player).endsAt;
onlyFor('DormantsManagement', isWelcomed);
onlyFor('DormantsManagementLobbyPreview', isWelcomed);

/** The longer they were away, the more, up to ten weeks. */
function presentsFor(player: Player) {
  // 5 weeks ask for 250 and 100 from coinsAndGems and bring 125 points, and being over 3 they add
  // the GLIM_BUCKS. 12 weeks count as 10.
  const weeks = Math.min(10, dormantOf(player).weeksAway);
  return [
    ...coinsAndGems(player, 50 * weeks, 20 * weeks),
    item(SkuId.MEGA_BONANZA, { durationSec: 1800, multiplier: 2 }),
    item(SkuId.GLIM_CLUB_POINTS, 25 * weeks),
    ...(weeks > 3 ? [item(SkuId.GLIM_BUCKS, 2)] : []),
  ];
}

export const dormantsStandIn = standIn(DormantsServer, {
  // The end goes out as the time that is left, not as a moment. Once collected, the presents are
  // an empty list, which keeps the popup away while the lobby window can stay until the end. Of
  // the machines up to the player's level, the last three are named.
  info: (player) => ({
    dormant: isWelcomed(player)
      ? {
          endTs: dormantOf(player).endsAt - clock.now(),
          rewards: dormantOf(player).isCollected ? [] : presentsFor(player),
          machines: machinesBetween(1, player.level)
            .slice(-machinesShown)
            .map((machineId) => ({ machineId, fallbackIcon: '' })),
        }
      : undefined,
  }),
  collect(player) {
    const dormant = dormantOf(player);
    if (!isWelcomed(player) || dormant.isCollected) return { rewards: [] };
    // Marked before granting, so that another request gets an empty list.
    dormant.isCollected = true;
    return { rewards: grant(player, presentsFor(player)) };
  },
});
