/*
 * Describes the server's call for the active boosters and turns an entry of its answer into a
 * piece of the boosters' state. Each piece has a single key, such as `bonanza`, so that the caller
 * can merge several into one object.
 */
import { clock } from '../../../runtime/clock.ts';
import { int, list, must, num, type Of, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import type { ActiveBoosters } from './api.ts';

export const GOLDEN_PIPVAULT_GROUP_ID = 2;

const Entry = { skuId: must(text), additionalData: { timeToFinish: num, multiplier: num, group_id: int } };

export const BoostersServer = server('stage_data:boosters_server_path', {
  getBoosters: post('boosters/active', { sku_ids: text }, { boosters: list(Entry) }, { ids: 'underscore', timeoutMs: 5000 }),
});

export function createBooster({ skuId, additionalData: { timeToFinish, multiplier, group_id } }: Of<typeof Entry>): ActiveBoosters {
  // The server tells the milliseconds left, not the end: 90,000 means a minute and a half from
  // now. So this has to run as soon as the answer is there.
  const endsAt = clock.now() + timeToFinish;
  if (skuId === SkuId.MEGA_BONANZA) return { bonanza: { endsAt, multiplier } };
  if (skuId === SkuId.PIPVAULT) return { pipvault: { endsAt, isGolden: group_id === GOLDEN_PIPVAULT_GROUP_ID } };
  throw new Error(`The argument "info" names the item ${skuId}, which is no booster.`);
}
