import { event, request, topic } from '../../runtime/bus.ts';

export const StoreCoupons = topic('STORE_COUPONS', {
  activate: request<{ couponId: number }>('ActivateStoreCoupon'),
  /** Activates coupons that have come as gifts, and answers with those that were not active yet. */
  redeemFromBox: request<{ couponIds: readonly number[] }, number[]>('RedeemStoreCouponsFromBox', []),
  /** Told just before the store opens, which then shows its coupons. */
  arenaRequested: event('OpenStoreCouponsArenaRequested'),
  /** Told by the open store. */
  openCenter: event('OPEN_COUPON_CENTER'),
  updated: event('STORE_COUPONS_UPDATED'),
  /** Prices or amounts have changed by it. */
  applied: event<{ couponId: number }>('STORE_COUPON_APPLIED'),
});
