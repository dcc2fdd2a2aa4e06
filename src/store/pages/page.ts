import { clock } from '../../runtime/clock.ts';
import { sum } from '../../runtime/numbers.ts';
import { Observable } from '../../runtime/observable.ts';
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
  /** When a sale or a coupon ends, and with it the price or an amount that it has made. */
  readonly saleEndsAt: number;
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
      const couponEnds = option.priceModifiers.map(({ couponEndDate = 0 }) => couponEndDate);
      const ends = bundle.flatMap(({ appliedBenefits }) => appliedBenefits.map(({ endDate }) => endDate));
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
        saleEndsAt: Math.min(...[...couponEnds, ...ends].filter((end) => end > clock.now())),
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
/** All of it, where an option brings it in several parts. */
export const getBenefitOfSkuAmount = ({ benefits }: PageOption, skuId: string): number =>
  sum(benefits.map((one) => (one.skuId === skuId ? one.amount : 0)));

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

/** When the next of their sales ends, and prices or amounts change. */
export const nextSaleEnd = (options: readonly Pick<PageOption, 'saleEndsAt'>[]): number =>
  Math.min(...options.map(({ saleEndsAt }) => saleEndsAt).filter((end) => end > clock.now()));

/** By the options that screens know, what is sold in their place. */
const sold = new WeakMap<PageOption, Observable<PageOption>>();
/**
 * What is sold in an option's place by now, as it changes: a sale has ended, or the store has said at a tap that it costs something else.
 * Screens go on to name the option that they have shown first.
 */
export function soldFor(option: PageOption): Observable<PageOption> {
  const now = sold.get(option) ?? new Observable(option);
  sold.set(option, now);
  return now;
}
export const currentOption = (option: PageOption): PageOption => soldFor(option).value;
export function replaceOption(old: PageOption, now: PageOption): void {
  const current = soldFor(old);
  sold.set(now, current);
  current.value = now;
}
