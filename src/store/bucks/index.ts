import { feature } from '../../framework/feature.ts';
import { dynamicAssets } from '../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { getPaymentPageByType } from '../pages/service.ts';
import { GlimBucks, type GlimBucksMinPriceResult, noMinPrice } from './api.ts';
import { onboard } from './onboarding.ts';
import { BUCKS_ASSET_ID, BucksPaymentPopup, showInfo } from './popups.ts';

async function minPrice(host: Host): Promise<GlimBucksMinPriceResult> {
  const { options = [] } = (await getPaymentPageByType(host, 'COINS_V2', true)) ?? {};
  const prices = options.flatMap(({ cost: MinCost, optionalPrices: { GLIM_BUCKS: MinPrice } }) => (MinPrice ? { MinPrice, MinCost } : []));
  const [lowest] = prices.sort((a, b) => a.MinPrice - b.MinPrice);
  return lowest ? { ...noMinPrice, ...lowest, Result: true } : noMinPrice;
}

export default feature({
  always: [
    answer(GlimBucks, {
      minPrice,
      onboard,
      showInfo,
      hasAssets: async (host) => (await host.wait(host.get(dynamicAssets).updateAssetsCache([BUCKS_ASSET_ID]))).every(Boolean),
      offerPayment: async (host, { option }) => (await host.show(BucksPaymentPopup, option)) === 'USE',
    }),
  ],
});
