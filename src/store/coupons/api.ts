import { event, request, topic } from '../../runtime/bus.ts';

export const StoreCoupons = topic('GB.StoreCoupons', {
  activate: request<{ couponId: number }>('ActivateStoreCoupon'),
  /** Told just before the store opens, which then shows its coupons. */
  arenaRequested: event('OpenStoreCouponsArenaRequested'),
});
