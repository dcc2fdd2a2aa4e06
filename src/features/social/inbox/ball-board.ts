/** What the inbox tells of bonuses that are played on the ball board. */

import type { Host } from '../../../runtime/host.ts';
import { getData, rewardDescription, SkuId } from '../../../store/rewards/api.ts';
import type { BonusInboxItem } from './items.ts';

const heatBoardId = 2;
export const isPachinkoHeatUserBonus = ({ skuUnits }: BonusInboxItem): boolean =>
  skuUnits.some((sku) => sku.skuId === SkuId.PACHINKO && getData(sku, 'pachinko')?.boardId === heatBoardId);

/** Coins have a sentence of their own; of a machine it is the name, and of all else what the reward is. */
export function describeReward(host: Host, { main, data }: BonusInboxItem, coinsText: string): string {
  if (main.skuId === SkuId.COINS) return coinsText;
  return data.machineName || rewardDescription(host, main);
}
