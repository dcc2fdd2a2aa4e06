import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { amountOf, getData, getMachineDataFromSubSku, hasAmount, type Sku, type SubSkuType } from '../rewards/sku.ts';
import type { AppliedBenefit, benefitTypes, BundleEntry, PageRecord } from './server.ts';

const log = logger('PaymentPageDataExtensions', Category.PAYMENTS);

export type BenefitType = keyof typeof benefitTypes;

const hasMultiplier = ({ multiplier }: AppliedBenefit): boolean => multiplier > Number.EPSILON;
const percentOf = (applied: readonly AppliedBenefit[]) =>
  Math.round(100 * (applied.filter(hasMultiplier).reduce((product, { multiplier }) => product * multiplier, 1) - 1));

/** One item of what an option sells, with what sales and coupons have made of it. */
export interface Benefit extends BundleEntry {
  readonly type: BenefitType;
  /** For free spins the amount is the least bet. */
  readonly subSkuType: SubSkuType;
  readonly isCountable: boolean;
  readonly amount: number;
  readonly amountWithoutDiscount: number;
  readonly hasAmountWithoutDiscount: boolean;
  readonly isAmountUpgraded: boolean;
  readonly isDiscountApplied: boolean;
  readonly isCouponApplied: boolean;
  readonly isDiscountOrCouponApplied: boolean;
  /** How much more there is, in percent. */
  readonly discountPercentage: number;
  readonly couponPercentage: number;
  readonly totalDiscountPercentage: number;
  readonly couponEndDate: number | undefined;
}

function benefitOf(entry: BundleEntry, type: BenefitType): Benefit {
  const discounts = entry.appliedBenefits.filter((applied) => applied.type === 'DISCOUNT');
  const coupons = entry.appliedBenefits.filter((applied) => applied.type === 'COUPON');
  const [amount, amountWithoutDiscount] = [amountOf(entry), amountOf(entry.initial)];
  const { featureType } = getMachineDataFromSubSku(entry.skuData.subSkuId);
  return {
    ...entry,
    type,
    subSkuType: featureType === 'FREE_SPINS' || featureType === 'COIN_GRAB' ? featureType : 'DEFAULT',
    isCountable: hasAmount(entry),
    amount,
    amountWithoutDiscount,
    hasAmountWithoutDiscount: amountWithoutDiscount > 0 && amountWithoutDiscount !== amount,
    isAmountUpgraded: amount > amountWithoutDiscount,
    isDiscountApplied: discounts.length > 0,
    isCouponApplied: coupons.length > 0,
    isDiscountOrCouponApplied: discounts.length + coupons.length > 0,
    discountPercentage: percentOf(discounts),
    couponPercentage: percentOf(coupons),
    totalDiscountPercentage: percentOf([...discounts, ...coupons]),
    couponEndDate: coupons.find(({ endDate }) => endDate)?.endDate,
  };
}

export function benefitsOf(bundle: readonly BundleEntry[], ordering: PageRecord['benefitsOrdering']): Benefit[] {
  if (ordering.length === 0) return bundle.map((entry, i) => benefitOf(entry, i === 0 ? 'MAIN' : 'ADDITIONAL'));
  const ruleOf = ({ skuId }: Sku) =>
    ordering.find((rule) => rule.skuId === skuId) ?? { type: 'UNKNOWN', priority: Number.MAX_SAFE_INTEGER };
  return bundle
    .toSorted((a, b) => ruleOf(a).priority - ruleOf(b).priority)
    .map((entry) => {
      const { type } = ruleOf(entry);
      return benefitOf(entry, type === 'UNKNOWN' ? 'ADDITIONAL' : type);
    });
}

export function isUpgraded(benefit: Benefit): boolean {
  if (benefit.skuId !== SkuId.GLIM_CARDS) return benefit.hasAmountWithoutDiscount;
  const [now, before] = [benefit, benefit.initial].map((sku) => getData(sku, 'cards')?.package);
  return now !== undefined && before !== undefined && (now.Rareness > before.Rareness || now.Count > before.Count);
}

export type SaleCombination = 'NONE' | 'DISCOUNT' | 'COUPON' | 'DISCOUNT_AND_COUPON';
type Offered = { readonly hasPriceCoupon: boolean; readonly benefits: readonly Benefit[] };

const optionHasAdditionalCoupons = (option: Offered | undefined): boolean =>
  option !== undefined &&
  (option.hasPriceCoupon ||
    option.benefits.some(({ isCouponApplied, type }) => isCouponApplied && (type === 'ADDITIONAL' || type === 'KEY')));

/** Which sale badge a benefit wears. */
export function saleCombination(benefit: Benefit | undefined, option: Offered | undefined): SaleCombination {
  if (!benefit) return 'NONE';
  const hasCoupon = benefit.isCouponApplied || optionHasAdditionalCoupons(option);
  if (benefit.isDiscountApplied && isUpgraded(benefit)) return hasCoupon ? 'DISCOUNT_AND_COUPON' : 'DISCOUNT';
  return hasCoupon ? 'COUPON' : 'NONE';
}

const isEmptyValue = (value: unknown) => !value || (typeof value === 'object' && Object.keys(value).length === 0);

function serializeSku(rawData: unknown): string {
  try {
    return JSON.stringify(rawData, (_, value: unknown) => (isEmptyValue(value) ? undefined : value)) ?? '';
  } catch (error) {
    log.warn(`serializeSku failed with error ${String(error)}`);
    return '';
  }
}

/** As the server wrote them, without empty values: a text of JSON for analytics and for requests. */
export const serializeBenefits = (benefits: readonly Pick<Benefit, 'rawData'>[]): string =>
  `[${benefits.flatMap(({ rawData }) => serializeSku(rawData) || []).join(',')}]`;
