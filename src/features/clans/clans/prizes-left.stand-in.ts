/** Prizes that a player has won with a clan, and not collected before they left it: they wait in the inbox. */

import type { Player } from '../../../stand-in/player.ts';
import type { Sku } from '../../../store/rewards/sku.ts';
import { heldBonuses, holdBonus, settleBonus } from '../../../store/user-bonuses/stand-in.ts';

export const keepInInbox = (player: Player, prizeId: string, items: readonly Sku[]): void =>
  void holdBonus(player, 'PROMOTION', items, { prizeId });

/** For who was thrown out while they looked at the prize, and collects it there. */
export function payFromInbox(player: Player, prizeId: string): void {
  const isIt = (info: unknown) => (info as { readonly prizeId?: string } | undefined)?.prizeId === prizeId;
  for (const { bonusId, bonusInfo } of heldBonuses(player, 'PROMOTION')) if (isIt(bonusInfo)) settleBonus(player, bonusId);
}
