/** Prizes that a player has won with a clan, and not collected in time or before they left it: they wait in the inbox. */

import { clock } from '../../../runtime/clock.ts';
import { hears, LoggedIn } from '../../../stand-in/events.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { type Season, seasonAt, type Timing } from '../../../stand-in/time.ts';
import type { Sku } from '../../../store/rewards/sku.ts';
import { heldBonuses, holdUncollected, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { type Clan, clans } from './clans.stand-in.ts';

export const keepInInbox = (player: Player, prizeId: string, items: readonly Sku[]): void =>
  void holdUncollected(player, items, { prizeId });

/** For who was thrown out while they looked at the prize, and collects it there. */
export function payFromInbox(player: Player, prizeId: string): void {
  const isIt = (info: unknown) => (info as { readonly prizeId?: string } | undefined)?.prizeId === prizeId;
  for (const { bonusId, bonusInfo } of heldBonuses(player, 'PROMOTION')) if (isIt(bonusInfo)) settleBonus(player, bonusId);
}

/**
 * A clan shows the prizes of a season for so many ms after its end. Who comes back later had a part in it all the same: `keep` is called
 * with each season whose time has passed since they were last there, unless it began after that.
 */
export function afterTheirTime(
  name: string,
  timing: Timing,
  shownMs: number,
  keep: (player: Player, clan: Clan, season: Season) => void,
): void {
  const seenOf = keeps(`${name} seen`, () => ({ at: clock.now() }));
  hears(LoggedIn, (player) => {
    const [seen, clan, now] = [seenOf(player), clans.of(player), clock.now()];
    let season = seasonAt(timing, seen.at - shownMs);
    for (; clan && season.endsAt <= now - shownMs && season.startsAt <= seen.at; season = seasonAt(timing, season.endsAt))
      keep(player, clan, season);
    seen.at = now;
  });
}
