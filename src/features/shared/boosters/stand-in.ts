/*
 * Answers the boosters' call from what a player holds. A granted item stores its end, multiplier
 * and group under its SKU, and the answer is made from entries whose end is still ahead. Entries
 * that have run out stay stored, so whoever reads them has to compare their end with the clock.
 */
import { clock } from '../../../runtime/clock.ts';
import { int, num, or, reader } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grants } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { BoostersServer } from './server.ts';

const boostersOf = keeps('boosters', (): Record<string, { endsAt: number; multiplier: number; group_id: number }> => ({}));

export const activeBooster = (player: Player, skuId: string): boolean => (boostersOf(player)[skuId]?.endsAt ?? 0) > clock.now();

/** How much more an active booster brings: 1 without one. */
export const boosterMultiplier = (player: Player, skuId: string): number =>
  activeBooster(player, skuId) ? boostersOf(player)[skuId]!.multiplier : 1;

// Another one of the same kind adds its time.
for (const skuId of [SkuId.MEGA_BONANZA, SkuId.PIPVAULT])
  grants(skuId, (player, data) => {
    const { durationSec, multiplier, group_id } = reader({ durationSec: num, multiplier: or(num, 1), group_id: int })(data);
    const held = boostersOf(player);
    // Adds to the old end if that is still ahead, otherwise to the present time: an hour on top of
    // 30 minutes left ends in 90 minutes. Multiplier and group are taken from the newest item.
    held[skuId] = { endsAt: Math.max(clock.now(), held[skuId]?.endsAt ?? 0) + durationSec * 1000, multiplier, group_id };
  });

export const boostersStandIn = standIn(BoostersServer, {
  // Gives the time left instead of the end, as `createBooster` adds it to the clock again.
  getBoosters: (player, { sku_ids }) => ({
    boosters: Object.entries(boostersOf(player))
      .filter(([skuId, { endsAt }]) => sku_ids.split(',').includes(skuId) && endsAt > clock.now())
      .map(([skuId, { endsAt, ...data }]) => ({ skuId, additionalData: { ...data, timeToFinish: endsAt - clock.now() } })),
  }),
});
