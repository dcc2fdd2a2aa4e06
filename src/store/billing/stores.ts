import { IGameSession } from '../../net/session.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import type { Provider } from '../../runtime/inject.ts';
import { byKey, int, text } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { config } from '../../runtime/settings.ts';
import { amazonStore, prasStore, signedStore, windowsStore } from './billing-adapter.ts';
import { translatedStores } from './plugin-bridge.ts';
import type { BillingPlugins } from './plugins.ts';
import type { IStorePurchaseService, PurchaseType } from './purchase.ts';
import { AppleBillingService } from './store-kit.ts';

export const PrasSettings = config({ 'pras:config_url': text, 'pras:stage_name': text });

/** By product, for phones that don't report how long a subscription runs. */
const AppleSubscriptions = config({ APPLE_SUBSCRIPTION_PERIODS: byKey({ numberOfUnits: int, unit: text }) });

interface Storefront {
  /** The edition. */
  readonly market: string;
  readonly plugins: Partial<BillingPlugins>;
}
export const IStorefront: Provider<Storefront> = {
  name: 'IStorefront',
  make: () => ({ market: globalThis.app_vars?.mobile_market ?? 'guest', plugins: { ...translatedStores(), ...globalThis.plugins } }),
};

/** Editions without a row are pages of our own site. */
const stores: Readonly<Record<string, (plugins: Partial<BillingPlugins>, session: Host) => IStorePurchaseService>> = {
  appstore: ({ storeKit }, session) =>
    new AppleBillingService(
      session,
      storeKit,
      (name, fields) => logEvent(session, name, fields),
      (productId) => session.get(AppleSubscriptions).APPLE_SUBSCRIPTION_PERIODS[productId],
    ),
  googleplay: ({ playBilling }, session) => signedStore(session, 'GOOGLE_PLAY', playBilling),
  galaxy: ({ galaxyStore }, session) => signedStore(session, 'GALAXY', galaxyStore),
  amazon: (plugins, session) => amazonStore(session, plugins.amazonStore),
  pras: ({ prasStore: first, newPrasStore: newer }, session) => {
    const { 'pras:config_url': configUrl, 'pras:stage_name': stageName } = session.get(PrasSettings);
    return newer?.isNewSDKAvailable
      ? prasStore(session, newer, session.get(IGameSession), { configUrl, stageName })
      : prasStore(session, first, session.get(IGameSession), { configUrl, stageName, platform: 'GOOGLE', packageName: 'GOOGLE' });
  },
  microsoftstore: (plugins, session) => windowsStore(session, plugins.windowsStore),
  canvas: ({ canvasPayments }, session) => signedStore(session, 'CANVAS', canvasPayments),
};

export const deviceStore = perSession((session) => {
  const { market, plugins } = session.get(IStorefront);
  return stores[market]?.(plugins, session) ?? signedStore(session, 'WEB', plugins.webPayments);
});

/** As the payment server numbers the stores. */
export const paymentMethods: Readonly<Record<PurchaseType, number>> = {
  APP_STORE: 1,
  GOOGLE_PLAY: 2,
  AMAZON: 3,
  GALAXY: 4,
  PRAS: 5,
  UNIVERSAL_WINDOWS_PLATFORM: 6,
  CANVAS: 7,
  WEB: 8,
  EXTERNAL: 9,
};
