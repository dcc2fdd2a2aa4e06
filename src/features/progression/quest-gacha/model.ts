import { Category, logger } from '../../../runtime/log.ts';
import type { Of } from '../../../runtime/record.ts';
import { Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import type { GachaReward, MiniGameConfiguration } from './api.ts';
import type { PreviewAnswer } from './server.ts';

const log = logger('QuestGacha', Category.FEATURE);

export type QuestGachaReward = Of<typeof GachaReward>;

export interface QuestGachaState extends Omit<PreviewAnswer, 'lastWonRewardId'> {
  readonly gameId: string;
  readonly lastWonRewardId: string | undefined;
  readonly lastWonReward: QuestGachaReward | undefined;
}

/** One that makes no sense is told to us, and stays: the player has won it all the same. */
function checked(reward: QuestGachaReward): QuestGachaReward {
  const { uid, type, amount, skuId, skuData } = reward;
  if (type === 'COINS' && !amount) log.warn(`Reward ${uid} with type ${type} contains wrong amount value = ${amount}`);
  else if (type === 'GOODS' && !(skuId && skuData)) log.warn(`Reward ${uid} with type ${type} doesn't contains skuId or dkuData`);
  return reward;
}

export function gachaState(gameId: string, { lastWonRewardId: last, ...answer }: PreviewAnswer): QuestGachaState {
  const [userRewards, possibleRewards] = [answer.userRewards.map(checked), answer.possibleRewards.filter(({ rewarded }) => !rewarded)];
  const lastWonReward = userRewards.find(({ uid }) => uid === last);
  return { ...answer, gameId, userRewards, possibleRewards, lastWonRewardId: last || undefined, lastWonReward };
}

/** A game in which no shell is open. */
export const initialQuestGachaState = ({ gameId, assetId, items, picksAmount, jackpots }: MiniGameConfiguration): QuestGachaState => ({
  gameId,
  assetId,
  gameOver: false,
  itemsToSelect: items.map((_, i) => i),
  previousItemsToSelect: [],
  userRewards: [],
  possibleRewards: items,
  purchasesLeft: 0,
  lastWonRewardId: undefined,
  lastWonReward: undefined,
  currentState: 'PICK',
  picksLeft: picksAmount,
  jackpots,
});

/** As an item of its kind, or without one as coins. */
export const skuOfReward = ({ skuId, skuData, amount }: QuestGachaReward): Sku =>
  skuId && skuData ? Sku({ skuId, skuData }) : skuOf(SkuId.COINS, amount ?? 0);

/** Rows of so many, and the last one of the rest. */
export const layersOf = <T>(items: readonly T[], maxLayerLength: number): { readonly id: number; readonly items: readonly T[] }[] =>
  Array.from({ length: Math.ceil(items.length / maxLayerLength) }, (_, id) => ({
    id,
    items: items.slice(id * maxLayerLength, (id + 1) * maxLayerLength),
  }));
