import { fetchAssets } from '../../framework/views/view.ts';
import { dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import type { DisplayKind, PersonalOffer } from './offer.ts';

/** Of the kinds with a popup of their own. */
const offerPackages = {
  BUILD_YOUR_OFFER: 'BuildYourOffer',
  REVEAL_YOUR_DEAL: 'RevealYourDeal',
  LIMITED_STOCK: 'LimitedStockOffer',
  ADVERTISEMENT: 'Ads/Popup/PO',
} as const satisfies Partial<Record<DisplayKind, string>>;

/** Whether an offer's pictures have come: those of its popup, and those that operators have chosen for it. */
export async function loadOfferAssets(host: Host, { paymentPage }: PersonalOffer, kind: keyof typeof offerPackages) {
  const own = paymentPage?.dynamicAssetId ?? '';
  const [areStaticResourcesLoaded, areDynamicResourcesLoaded] = await Promise.all([
    fetchAssets(host, offerPackages[kind]),
    own === '' ||
      host.ask(dynamicAsset(own)).then(
        (asset) => asset !== undefined,
        () => false,
      ),
  ]);
  return { areStaticResourcesLoaded, areDynamicResourcesLoaded };
}
