import { hasFlag } from '../../framework/feature.ts';
import { action, type ActionSource, type UserAction } from '../../framework/user-actions.ts';
import { isServed } from '../../runtime/bus.ts';
import { type Flow, type Host } from '../../runtime/host.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';
import { GlimStore, type GlimStoreTabType } from '../../store/api.ts';
import { StoreCoupons } from '../../store/coupons/api.ts';

type Origin = (source: ActionSource) => TransactionSourceType;

/** Where a purchase counts as having begun, by where the tapped message stands. */
const getTransactionSourceType =
  (banner: TransactionSourceType, inApp: TransactionSourceType = 'IN_APP', bottomBanner: TransactionSourceType = 'BOTTOM_BANNER'): Origin =>
  (source) => {
    const origins: Record<ActionSource, TransactionSourceType> = {
      LOBBY_BANNER: banner,
      BOTTOM_PANEL_IN_APP: banner,
      CLAN_LOBBY: banner,
      DASHES_ARENA: banner,
      HOT_TODAY: 'HOT_TODAY_IN_APP',
      BOTTOM_BANNER: bottomBanner,
      IN_APP: inApp,
      NEWS_FEED: inApp,
    };
    if (!Object.hasOwn(origins, source))
      throw new RangeError(`"source" is ${source}, but must be one of ${Object.keys(origins).join(', ')}.`);
    return origins[source];
  };

const openStore =
  (tab: GlimStoreTabType, activationSource: string, origin: Origin) =>
  (host: Host, { id, source }: UserAction) =>
    host.ask(GlimStore.open, { tab, activationSource, transactionSourceType: origin(source), inAppId: id, popupTrigger: 'INAPP' });

const ofOffers = getTransactionSourceType('GLIM_STORE_BANNER', 'GLIM_STORE_IN_APP');
const tabs = {
  OPEN_BUY_COINS: openStore('COINS', 'BuyCoinsInApp', getTransactionSourceType('MCA_LEFT_BUY_COINS', 'IN_APP', 'MCA_BOTTOM_BUY_COINS')),
  OPEN_BUY_GEMS: openStore('GEMS', 'BuyGemsInApp', getTransactionSourceType('IN_APP_OPEN_PAYMENT_PAGE_GEMS')),
  OPEN_GLIM_BUCKS_TAB: openStore('GLIM_BUCKS', 'GlimStoreGlimBucksOffersInApp', ofOffers),
  OPEN_GLIM_STORE_OFFERS: openStore('OFFERS', 'GlimStoreOffersInApp', ofOffers),
  STORE_BONUS_OPEN_BUY_COINS: openStore('COINS', 'StoreBonusInApp', () => 'MCA_LEFT_STORE_BONUS'),
};

const hasStore = (host: Host) => isServed(host, GlimStore.open);
const hasCoupons = (host: Host) => hasFlag(host, 'store-coupons.feature-available');

function openCouponsArena(host: Host, message: UserAction) {
  host.publish(StoreCoupons.arenaRequested);
  return openStore('COINS', 'OpenStoreCouponsArenaInApp', () => 'OPEN_STORE_COUPONS_ARENA_IN_APP')(host, message);
}

export const storeActions: readonly Flow[] = [
  ...Object.entries(tabs).map(([key, open]) => action(key, open, hasStore)),
  action('OPEN_STORE_COUPONS_ARENA', openCouponsArena, (host) => hasCoupons(host) && hasStore(host)),
  action(
    'ACTIVATE_STORE_COUPON',
    (host, { actionData }) => hasCoupons(host) && host.ask(StoreCoupons.activate, { couponId: Number(actionData) }),
    undefined,
    hasCoupons,
  ),
];
