/*
 * Collects prizes of the party's pass through the arena rewards and turns the answered list into
 * one plain result. Single and batch requests share the same path: the request is awaited, its
 * list is split into ordinary items and pods, and the pass is refreshed if something has been
 * taken off it. The untouched list travels along in the result.
 */
import { ArenaRewards, ArenaRewardsListModel } from '../../../../lobby/arena-rewards/api.ts';
import { type Host, Session } from '../../../../runtime/host.ts';
import { getAdditionalData, type Sku, SkuId, skuOf, type SkuData } from '../../../../store/rewards/api.ts';
import { type PodData, PodDataForm } from '../pods.ts';
import { partyPass } from '../server.ts';

/** A pod that came as a reward. */
interface PodReward {
  readonly skuId: string;
  readonly subSkuId: string;
  readonly pod: PodData;
}
export interface CollectResult {
  readonly isSuccessful: boolean;
  readonly isAlreadyCollected: boolean;
  readonly rewards: readonly Sku[];
  readonly megaPodsRewards: readonly PodReward[];
  readonly toArenaRewardListModel: ArenaRewardsListModel;
}

function resultOf(list: ArenaRewardsListModel): CollectResult {
  const skus = list.collectedRewardModels().flatMap(({ skuId, subSkuId, collectResult }) => {
    // `typeof null` is 'object' too, so null stays null here and counts as no result, as undefined
    // does. The item itself is still listed, since spreading null adds nothing.
    const data = (typeof collectResult === 'object' ? collectResult : {}) as SkuData | null;
    return skuId
      ? [{ hasResult: data !== null && collectResult !== undefined, sku: skuOf(skuId, { ...data, ...(subSkuId && { subSkuId }) }) }]
      : [];
  });
  return {
    isSuccessful: list.status === 'SUCCESS' || list.status === 'PARTIAL_COLLECT',
    isAlreadyCollected: list.status === 'ALREADY_COLLECTED',
    rewards: skus.flatMap(({ sku }) => (sku.skuId === SkuId.MEGA_POD ? [] : sku)),
    megaPodsRewards: skus.flatMap(({ hasResult, sku }) => {
      // A pod without a result or without readable data lands in neither list, because `rewards`
      // has already left it out.
      const pod = hasResult && sku.skuId === SkuId.MEGA_POD && getAdditionalData(sku, PodDataForm);
      return pod ? [{ skuId: sku.skuId, subSkuId: sku.skuData.subSkuId ?? '', pod }] : [];
    }),
    toArenaRewardListModel: list,
  };
}
/** There was nothing to collect. */
export const noResult = resultOf(new ArenaRewardsListModel([], 'UNKNOWN'));

/** It belongs to the session: what is paid is off the pass, even if the player has left its screen. */
async function collected(host: Host, paying: Promise<ArenaRewardsListModel>): Promise<CollectResult> {
  const result = resultOf(await paying);
  // The refresh is not awaited, so the caller may get its result while the pass still shows the
  // old state.
  if (result.isSuccessful || result.isAlreadyCollected) host.get(Session).start((session) => session.get(partyPass).refresh());
  return result;
}

export const collectReward = (host: Host, rewardId: string): Promise<CollectResult> =>
  collected(host, host.ask(ArenaRewards.collect, { rewardId }));
export const collectRewardsBatch = (host: Host, rewardIds: readonly string[]): Promise<CollectResult> =>
  collected(host, host.ask(ArenaRewards.batchCollect, { rewardIds }));
