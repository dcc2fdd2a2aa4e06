import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { type ActiveBoosters, boosters } from './api.ts';
import { BoostersServer, createBooster } from './server.ts';

/** Asks the server anew. */
export async function getActiveBoosters(host: Host): Promise<ActiveBoosters> {
  const { boosters: entries } = await host.ask(BoostersServer.getBoosters, { sku_ids: [SkuId.MEGA_BONANZA, SkuId.PIPVAULT].join(',') });
  const running = entries.filter(({ additionalData }) => additionalData.timeToFinish > 0);
  return (host.get(boosters).value = Object.assign({}, ...running.map(createBooster)));
}
