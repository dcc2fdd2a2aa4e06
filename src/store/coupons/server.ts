import { flag, ifTold, int, list, moment, must, num, type Of, text } from '../../runtime/record.ts';
import { get, message, post, server } from '../../runtime/server.ts';

const Coupon = {
  couponId: must(int),
  isActive: flag,
  typeId: int,
  /** The item of which it gives more; none for a coupon that lowers the price. */
  skuId: text,
  percent: num,
  endDate: moment,
};
export type Coupon = Of<typeof Coupon>;

const Coupons = { coupons: list(Coupon), ordering: list(int) };

export const CouponsServer = server('stage_data:store_coupons_service_path', {
  list: get('coupons', {}, Coupons),
  activate: post('coupons/activate', { couponIds: list(int) }, ifTold(Coupons), { isRepeatable: true }),
});
/** Prices or amounts have changed by a coupon, perhaps one that the player has activated elsewhere. */
export const CouponApplied = message('STORE_COUPON_APPLIED', { couponId: int });
export const CouponsChanged = message('STORE_COUPONS_CHANGED', Coupons);
