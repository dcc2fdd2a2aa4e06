import { flag, int, list, maybe, must, nameIn, num, type Of, oneOf, or, text } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';
import { paymentPageTypes } from '../../runtime/server/kinds.ts';
import { Sku } from '../../store/rewards/api.ts';

const PurchaseAvailable = {
  gameType: text,
  /** Of the purchase that has led to the offer. */
  sourceTransactionTicket: num,
  purchaseEnabled: flag,
  configurationGroupId: text,
  /** Where it is sold. */
  paymentPageTypeId: nameIn(paymentPageTypes),
};
export type PurchaseAvailable = Readonly<Of<typeof PurchaseAvailable>>;

const PlayAvailable = { miniGameId: text, gameType: text };
export type PlayAvailable = Readonly<Of<typeof PlayAvailable>>;

/** Spins can be bought, or wait to be played. Who starts late hears the last offer, and of each game that waits. */
export const MgapPurchaseAvailable = message('mgap.purchase-available', PurchaseAvailable, 'REPLAY_LAST');
export const MgapPlayAvailable = message('mgap.play-available', PlayAvailable);

const Promotion = {
  type: oneOf('UNKNOWN', 'WIN_MULTIPLIER', 'WIN_BACK', 'ADDITIONAL_REWARD', 'GLIM_BUCKS_BACK'),
  data: { multiplier: num, additionalRewards: list(Sku) },
};
export type Promotion = Of<typeof Promotion>;

const positions = list(int);
const SpinResult = {
  /** Icons by reel, then by position, counted from 1. The first of each reel stands on the line; it may be told alone. */
  reels: list((reel: unknown, at?: string) => positions(Array.isArray(reel) ? reel : [reel], at)),
  spinWinAmount: num,
  promotions: list(Promotion),
  /** With all promotions. */
  finalWinAmount: num,
  winAmount: num,
  winMultiplier: num,
  /** What was bought, and for how much. */
  origTransactionAmount: num,
  origTransactionCost: num,
  mgapConfigurationGroupId: text,
  mgapConfigurationGroupIdUUID: text,
};
export type SpinResult = Of<typeof SpinResult>;

const Multipliers = {
  /** What three of an icon pay: as a share of what was bought, and in all. */
  multipliers: list({ icon: must(int), multiplier: num, winAmount: num }),
};

export const DoubleMgapServer = server('stage_data:double_mgap_service_path', {
  getMultipliers: get('mini-games/multipliers', {}, Multipliers),
  /** Nothing for a game that is over. */
  getState: get(
    'mini-games/{miniGameId}',
    { miniGameId: must(text) },
    maybe({
      previousSpinWinAmounts: list(num),
      maxAvailableSpins: or(int, 2),
      /** What turns on the reels, if it is not the usual. */
      reelsType: text,
    }),
  ),
  spin: post('mini-games/{miniGameId}/spin', { miniGameId: must(text) }, SpinResult, { hasGuid: true }),
});
