import { clock } from '../../runtime/clock.ts';
import type { CurrencyId, PaymentPageType } from '../../runtime/server/kinds.ts';
import { type Benefit, benefitsOf, type BenefitType } from './benefits.ts';
import type { OptionRecord, PageRecord } from './server.ts';

/** One thing that can be bought. `buy` takes it as it is. */
export interface PageOption extends Omit<OptionRecord, 'bundle'> {
  readonly paymentPageId: number;
  readonly paymentPageType: PaymentPageType;
  readonly resolveRequestId: string;
  readonly benefits: readonly Benefit[];
  /** Then `oldCost` is shown, too. */
  readonly hasPriceCut: boolean;
  readonly hasPriceCoupon: boolean;
  /** In which other currencies it can be paid, and how much. */
  readonly optionalPrices: Readonly<Partial<Record<CurrencyId, number>>>;
}

export interface PaymentPage extends Omit<PageRecord, 'options' | 'benefitsOrdering'> {
  readonly options: readonly PageOption[];
  readonly firstOption: PageOption;
}

/** Nothing for a page without an option that gives something. `alternatives`: the currencies that its type may be paid in. */
export function pageFrom(
  { options: records, benefitsOrdering, ...page }: PageRecord,
  alternatives: readonly CurrencyId[],
): PaymentPage | undefined {
  const options = records
    .filter(({ bundle }) => bundle.length > 0)
    .map(({ bundle, ...option }): PageOption => {
      const allowed = option.alternativeOptions.filter(({ currencyId }) => alternatives.includes(currencyId));
      return {
        ...option,
        // The game's own currencies have names; what a store sells has a product there.
        currencyId: option.currencyId === 'UNKNOWN' && option.mobileProductName ? 'MONEY' : option.currencyId,
        paymentPageId: page.pageId,
        paymentPageType: page.pageType,
        resolveRequestId: page.pageResolveRequestId,
        benefits: benefitsOf(bundle, benefitsOrdering),
        hasPriceCut: option.oldCost > option.cost,
        hasPriceCoupon: option.priceModifiers.some(({ type }) => type === 'STORE_COUPON'),
        optionalPrices: Object.fromEntries(allowed.map(({ currencyId, cost }) => [currencyId, cost])),
      };
    });
  return options[0] && { ...page, options, firstOption: options[0] };
}

export const getBenefitsByType = ({ benefits }: PageOption, ...types: readonly BenefitType[]): Benefit[] =>
  benefits.filter(({ type }) => types.includes(type));
export const getFirstMainBenefit = (option: PageOption): Benefit | undefined => getBenefitsByType(option, 'MAIN')[0];
export const getBenefitsWithDiscount = ({ benefits }: PageOption): Benefit[] =>
  benefits.filter(({ isDiscountApplied }) => isDiscountApplied);
export const getBenefitsWithCoupon = ({ benefits }: PageOption): Benefit[] => benefits.filter(({ isCouponApplied }) => isCouponApplied);

/** Those that the player is shown. */
export const visibleBenefits = ({ benefits }: PageOption): Benefit[] => benefits.filter(({ type }) => type !== 'HIDDEN');

/** A benefit is a reward item: `getData(getBenefitOfSku(option, SkuId.PIPVAULT), 'duration')`. */
export const getBenefitOfSku = ({ benefits }: PageOption, skuId: string): Benefit | undefined =>
  benefits.find((one) => one.skuId === skuId);
export const getBenefitOfSkuAmount = (option: PageOption, skuId: string): number => getBenefitOfSku(option, skuId)?.amount ?? 0;

/** The one that brings the fewest of an item, but so many at least. */
export const optionWithAtLeast = ({ options }: PaymentPage, skuId: string, amount: number): PageOption | undefined => {
  const amountIn = (option: PageOption) => getBenefitOfSkuAmount(option, skuId);
  return options.filter((option) => amountIn(option) > 0 && amountIn(option) >= amount).sort((a, b) => amountIn(a) - amountIn(b))[0];
};

/** The first visible one of any of these kinds. */
export const getBenefitOfVisibleSku = (option: PageOption, ...skuIds: readonly string[]): Benefit | undefined =>
  visibleBenefits(option).find(({ skuId }) => skuIds.includes(skuId));

export const canBePurchasedWithAlternativeCurrency = ({ optionalPrices }: PageOption, currencyId: CurrencyId): boolean =>
  currencyId in optionalPrices;

export const getPriceModifier = ({ priceModifiers }: PageOption, type: 'DISCOUNT' | 'STORE_COUPON') =>
  priceModifiers.find((modifier) => modifier.type === type);

const successors = new WeakMap<PageOption, PageOption>();
/** Its price is over. Screens that name the old option go on to do so, and sell the new one. */
export const replaceOption = (old: PageOption, now: PageOption): void => void successors.set(old, now);
/** What is sold in its place by now. */
export function currentOption(option: PageOption): PageOption {
  let now = option;
  for (let next = successors.get(now); next; next = successors.get(now)) now = next;
  return now;
}

/** When a sale or a coupon ends, and with it the price or an amount that it has made. */
export function optionEndOf({ benefits, priceModifiers }: PageOption): number {
  const ends = benefits.flatMap(({ appliedBenefits }) => appliedBenefits.map(({ endDate }) => endDate));
  const couponEnds = priceModifiers.map(({ couponEndDate = 0 }) => couponEndDate);
  return Math.min(...[...ends, ...couponEnds].filter((end) => end > clock.now()));
}
