/*
 * Works out the discount and coupon labels of a page option from its benefits and its price
 * modifiers. A single discount or coupon keeps its details; several shrink to a label without a
 * percentage, as no one number would hold for all.
 */
import { getBenefitsByType, getPriceModifier, type PageOption } from '../../../store/pages/api.ts';

interface PriceLabels {
  /** Without a percentage where several apply. */
  readonly discount?: { readonly percentage?: number };
  readonly coupon?: { readonly isSeveral?: true; readonly percentage?: number; readonly endDate?: number | undefined };
}

export function buildPriceLabels(option: PageOption): PriceLabels {
  const benefits = getBenefitsByType(option, 'MAIN', 'KEY', 'ADDITIONAL');
  const discounts = benefits.filter(({ isDiscountApplied }) => isDiscountApplied).map((one) => ({ percentage: one.discountPercentage }));
  const coupons = [
    ...benefits
      .filter(({ isCouponApplied }) => isCouponApplied)
      .map((one) => ({ percentage: one.couponPercentage, endDate: one.couponEndDate })),
    ...(option.hasPriceCoupon ? [{ endDate: getPriceModifier(option, 'STORE_COUPON')?.couponEndDate }] : []),
  ];
  // Where there is none of a kind, its key is left out altogether: two discounts and no coupon
  // give `{ discount: {} }`.
  return {
    ...(discounts[0] && { discount: discounts.length > 1 ? {} : discounts[0] }),
    ...(coupons[0] && { coupon: coupons.length > 1 ? { isSeveral: true } : coupons[0] }),
  };
}
