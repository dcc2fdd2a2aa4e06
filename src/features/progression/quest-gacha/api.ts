import { request, topic } from '../../../runtime/bus.ts';
import { anything, byKey, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';

export const GachaReward = {
  uid: must(text),
  /** The player has won it. */
  rewarded: flag,
  amount: maybe(num),
  skuId: maybe(text),
  skuData: maybe(byKey(anything)),
  type: oneOf('COINS', 'GOODS', 'JACKPOT'),
};

/** What a new game begins with, before the server is asked. */
export const MiniGameConfiguration = {
  gameId: must(text),
  assetId: text,
  /** What the shells hold, in no order. */
  items: list(GachaReward),
  picksAmount: int,
  jackpots: list({ id: must(text), amount: num }),
};
export type MiniGameConfiguration = Of<typeof MiniGameConfiguration>;

/** Shells are picked for prizes; the picks are won in the quest. */
export const QuestGacha = topic('GB.QuestGacha', {
  /** Plays a game, and answers whether its prizes are collected. Without the mini game nothing happens, and the picks wait. */
  play: request<MiniGameConfiguration, boolean>('PlayQuestGacha', false),
});
