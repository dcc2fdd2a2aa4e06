/** Gifts between friends: sending them, and collecting what has come. */

import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { type CouponGroup, type CouponType, EMPTY_COUPON, type GiftCoupon } from './coupons.ts';
import type { SendGiftsRequest } from './send-gifts.ts';
import type { CouponStatsResponse } from './stats.ts';

export { type CouponGroup, type CouponType, GiftCoupon, giftCoupons, GiftsChanged, paysCoins } from './coupons.ts';
export { avatarOf, giftIdOf } from './send.ts';

export const Gifts = topic('GB.Gifts', {
  openPopup: request('OpenGiftsPopup'),
  /** Lets the player choose friends for mystery gifts. Answers how many were sent. */
  send: request<SendGiftsRequest, number>('SendGifts', 0),
  /** Friends whom the player has chosen have got them. */
  sent: event<{ giftKind: CouponType }>('GiftsSent'),
});

export const GiftCoupons = topic('GB.GiftCoupons', {
  /** Tells the player why, if the gift is not given. `withGiftBack` sends the same to the sender. */
  collect: request<
    { token: string; type: CouponType; withGiftBack: boolean },
    { isCollectedSuccessfully: boolean; rewards: readonly Sku[] }
  >('CollectUserGift', { isCollectedSuccessfully: false, rewards: [] }),
  /** A coupon to give away, for something that the player has done and the server knows of. */
  create: request<{ evidenceToken: string }, GiftCoupon>('CreateGiftCoupon', EMPTY_COUPON),
  /** Lets the player choose friends for a coupon. Answers how many were sent. */
  showSendPopup: request<SendGiftsRequest, number>('ShowSendGiftsPopup', 0),
  /** How many more may be sent today. */
  getSendingAvailability: request<{ type: CouponType; forcedUpdate?: boolean }, number>('GetSendingAvailability', 0),
  /** How many more of the type's group may be collected today. Nothing where that can't be told. */
  getCollectingAvailability: request<{ type: CouponType; forcedUpdate?: boolean }, number | undefined>('GetCollectingAvailability'),
  /** Friends who have got one today. */
  getReceivers: request<{ type: CouponType }, ReadonlySet<string>>('GetCouponReceiversInfo', new Set()),
  /** Answers who has got one. */
  send: request<{ type: CouponType; friendsIds: readonly string[]; isGiftBack?: boolean }, readonly string[]>('SendGiftCoupons', []),
  /** Tells the player why, if the server can't be asked. `isUsedUp`: no more of the group can be collected today. */
  collectAll: request<{ group: CouponGroup }, { collectedTokens: readonly string[]; rewards: readonly Sku[]; isUsedUp: boolean }>(
    'CollectAllCoupons',
    { collectedTokens: [], rewards: [], isUsedUp: false },
  ),
  /** For whoever has them from another answer, which spares a request. */
  injectStats: request<CouponStatsResponse>('InjectStatsResponse'),
});
