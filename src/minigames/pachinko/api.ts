/** Pachinko: a board of pins over which balls fall into cups. Boards are rewards; whoever gives one need not know how it is played. */

import { event, request, topic } from '../../runtime/bus.ts';
import type { Sku, SkuData } from '../../store/rewards/api.ts';

/** Of the cups. */
export const bucketTypes = ['BLUE', 'WHITE', 'GOLD', 'GREEN', 'RED', 'PURPLE', 'DEFAULT'] as const;
export type PachinkoBucketType = (typeof bucketTypes)[number];

/** Of the pins, as the server numbers them. */
export const PachinkoPinType = { PLAIN: 0, REWARD: 1, JACKPOT: 2, GOLDEN: 3 } as const;

export interface Board {
  readonly boardId: string | number;
}
/** The data of boards as reward items, such as those on a payment page. */
interface Boards {
  readonly requests: readonly { readonly skuData: SkuData }[];
}

export const Pachinko = topic('GB.Pachinko', {
  /** The most that a board can bring, in coins. */
  getMaxWin: request<{ readonly skuData: SkuData }, number>('PachinkoGetMaxWin', 0),
  /** The same for several boards, in their order. */
  possibleRewards: request<Boards, readonly number[]>('BatchedPachinkoPossibleReward', []),
  /** What else can be won on each of them. */
  possibleSkus: request<Boards, readonly (readonly Sku[])[]>('BatchedPachinkoPossibleSkus', []),
  /** Explains the hot board, to those who don't know it yet. */
  showHeatTutorial: request('PachinkoShowHeatTutorial'),
  /** Plays a board that the player holds, where they are now. */
  play: request<Board>('PlayPachinko'),

  /** The player was asked whether they play a board now. */
  playOrPostpone: event<Board & { readonly isPlayed: boolean }>('PachinkoPlayOrPostpone'),
  /** A deluxe board that was paid for has been delivered after all. */
  deluxePurchaseRecovered: event('DELUXE_PURCHASE_RECOVERED'),
});
