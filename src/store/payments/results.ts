/** What a purchase has given, as its option tells it. */

import { SkuId } from '../../runtime/server/kinds.ts';
import { getBenefitOfVisibleSku, type PageOption } from '../pages/page.ts';
import { coinsLuckySpins, gemsLuckySpins, getData, isSignificant, stampSkus } from '../rewards/sku.ts';
import type { PurchaseFlowResult } from './request.ts';

function amountResult(option: PageOption, skuId: string, luckySpins: readonly string[]) {
  const purchasedAmount = getBenefitOfVisibleSku(option, skuId)?.amount ?? 0;
  if (!isSignificant(purchasedAmount)) return undefined;
  return {
    paymentPageId: option.paymentPageId,
    paymentOptionId: option.optionId,
    paymentAttributeId: option.pageAttributeId,
    purchasedAmount,
    additionalInfo: { needStartMgap: getBenefitOfVisibleSku(option, ...luckySpins) !== undefined },
  };
}

const composers = {
  [SkuId.COINS](option: PageOption) {
    const result = amountResult(option, SkuId.COINS, coinsLuckySpins);
    return result && { className: 'BuyCoinsResult' as const, ...result };
  },
  [SkuId.GEMS](option: PageOption) {
    const result = amountResult(option, SkuId.GEMS, gemsLuckySpins);
    const isPurchaseWithStamps = getBenefitOfVisibleSku(option, ...stampSkus) !== undefined;
    return result && { className: 'BuySecondCurrencyResult' as const, ...result, isPurchaseWithStamps };
  },
  [SkuId.MEGA_BONANZA](option: PageOption) {
    const benefit = getBenefitOfVisibleSku(option, SkuId.MEGA_BONANZA);
    const data = benefit && getData(benefit, 'booster');
    return (
      data && { className: 'MegaBonanzaPurchaseResult' as const, timeToFinish: Math.trunc(data.durationSec), multiplier: data.multiplier }
    );
  },
  [SkuId.PIPVAULT](option: PageOption) {
    const benefit = getBenefitOfVisibleSku(option, SkuId.PIPVAULT);
    const data = benefit && getData(benefit, 'duration');
    return data && { className: 'PipvaultPurchaseResult' as const, timeToFinish: Math.trunc(data.durationSec) };
  },
};
export type PurchaseSkuResult = NonNullable<ReturnType<(typeof composers)[keyof typeof composers]>>;

/** Nothing where the option has none of that item, or the item has no result of its own. */
export const composeResult = (option: PageOption, skuId: string): PurchaseSkuResult | undefined =>
  Object.hasOwn(composers, skuId) ? composers[skuId as keyof typeof composers](option) : undefined;

/** For log lines. */
export const purchaseResultText = (result: PurchaseSkuResult): string =>
  'paymentPageId' in result
    ? `${result.className}, PP ID: ${result.paymentPageId}, PP option ID: ${result.paymentOptionId}`
    : result.className;

export const purchaseResultOf = ({ outcome, transactionId }: PurchaseFlowResult, option: PageOption) => ({
  isSuccess: outcome === 'delivered',
  purchaseCurrency: option.currencyId,
  transactionId,
  paymentPageType: option.paymentPageType,
});
