import type { Life } from '../../../runtime/life.ts';
import { amountOf, getCoinsAmount, hasAmount, type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { SmashAheadGame } from './server.ts';

/** `WAIT_FOR_CONTINUE`: a popup asks the player how to go on. */
export type SmashAheadPlayState = 'INITIAL' | 'WAIT_FOR_PICK' | 'WAIT_FOR_CONTINUE';

/** Before the server has told of a game. */
export const emptyGame = (premium: boolean): SmashAheadGame => ({
  gameUid: '',
  premium,
  levels: [],
  activeLevel: 0,
  rewards: [],
  finalRewards: [],
  finalItemId: '',
  canGrabAndGo: false,
  isEndGame: false,
  isLastLevel: false,
  hasPurchase: false,
});

const multipliableSkuIds = new Set<string>([SkuId.COINS, SkuId.GEMS]);

export interface SkuRewardItem {
  readonly id: string;
  readonly value: Sku;
  readonly isNew: boolean;
  readonly amount: number;
  readonly isCountable: boolean;
  readonly isMultipliable: boolean;
  readonly hasUniqPresentationId: boolean;
}
/** A row of the table beside the wall. */
export function rewardItem(value: Sku, isNew: boolean, place = 0): SkuRewardItem {
  const amount = hasAmount(value) ? amountOf(value) : 0;
  const { presentationId, subSkuId } = value.skuData;
  return {
    id: `${value.skuId} ${subSkuId ?? ''} ${place}`,
    value,
    isNew,
    amount,
    isCountable: amount > 0,
    isMultipliable: multipliableSkuIds.has(value.skuId),
    hasUniqPresentationId: Boolean(presentationId || subSkuId),
  };
}

/** Shown large when the treasure is won. */
export const getMainReward = (rewards: readonly Sku[]): Sku | undefined =>
  getCoinsAmount(rewards) > 0 ? rewards.find(({ skuId }) => skuId === SkuId.COINS) : rewards[0];
export const getAdditionalRewards = (rewards: readonly Sku[], isWin: boolean): readonly Sku[] =>
  isWin ? rewards.filter((sku) => sku !== getMainReward(rewards)) : rewards;

const [levelMs, itemMs] = [200, 50];
/** The rows appear one after the other, and in each one stone after the other. It lasts until the last row has begun. */
export async function showLevelsAppearing(life: Life, levels: readonly (readonly { visible: boolean }[])[]): Promise<void> {
  for (const items of levels) {
    life.start(async (me) => {
      for (const item of items) {
        item.visible = true;
        await me.delay(itemMs);
      }
    });
    await life.delay(levelMs);
  }
}

interface Opening {
  readonly finalTransition: () => Promise<unknown>;
  readonly wallTransition: () => Promise<unknown>;
  readonly addSteps: () => unknown;
  readonly finalReward: () => unknown;
  readonly recovery: () => Promise<unknown>;
  readonly villain: () => unknown;
  readonly purchase: () => unknown;
  readonly preview: () => Promise<unknown>;
}
/** What the player sees first of a game, wherever they have left it. */
export async function showInitialGame(
  game: Pick<SmashAheadGame, 'isLastLevel' | 'isEndGame' | 'hasPurchase'>,
  show: Opening,
): Promise<void> {
  await (game.isLastLevel ? show.finalTransition() : show.wallTransition());
  await show.addSteps();
  if (game.isLastLevel) return void (await show.finalReward());
  if (game.isEndGame) {
    await show.recovery();
    return void (await show.villain());
  }
  if (game.hasPurchase) await show.purchase();
  await show.preview();
}
