/*
 * Asks the server for two kinds of boosters, and puts those with time left into the session's
 * shared state as one object, which is also the answer.
 */
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { type ActiveBoosters, boosters } from './api.ts';
import { BoostersServer, createBooster } from './server.ts';

const wanted: readonly string[] = [SkuId.MEGA_BONANZA, SkuId.PIPVAULT];

/** Asks the server anew. It may name others, too. */
export async function getActiveBoosters(host: Host): Promise<ActiveBoosters> {
  const { boosters: entries } = await host.ask(BoostersServer.getBoosters, { sku_ids: wanted.join(',') });
  // Others must go before the next step, as `createBooster` throws for a kind that it doesn't
  // know.
  const running = entries.filter(({ skuId, additionalData }) => wanted.includes(skuId) && additionalData.timeToFinish > 0);
  // Builds the object from nothing, so a booster that the server no longer names disappears.
  return (host.get(boosters).value = Object.assign({}, ...running.map(createBooster)));
}
