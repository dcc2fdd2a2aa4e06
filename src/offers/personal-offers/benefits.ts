/** What an offer leads with, and the badge that it wears. */

import { SkuId } from '../../runtime/server/kinds.ts';
import { type Benefit, getBenefitsByType, type PageOption, saleCombination, type SaleCombination } from '../../store/pages/api.ts';

const describedSkus: readonly string[] = [SkuId.MACHINE_FEATURE_BONUS, SkuId.BET_BOOSTER];
const countedSkus: readonly string[] = [SkuId.COINS, SkuId.GEMS];

/** An amount and, where the offer leads with one, a described benefit beside it. */
export function mainBenefitsOf(option: PageOption): Benefit[] {
  const mains = getBenefitsByType(option, 'MAIN');
  const [amount, described] = [countedSkus, describedSkus].map((ids) => mains.find(({ skuId }) => ids.includes(skuId)));
  return amount && described ? [amount, described] : mains.slice(0, 1);
}

export function badgeOf(benefit: Benefit, option: PageOption, hasStoreCoupons: boolean): SaleCombination {
  if (!benefit.isAmountUpgraded) return 'NONE';
  if (hasStoreCoupons) return saleCombination(benefit, option);
  if (benefit.isDiscountApplied) return benefit.isCouponApplied ? 'DISCOUNT_AND_COUPON' : 'DISCOUNT';
  return benefit.isCouponApplied ? 'COUPON' : 'NONE';
}
