/** Advertisements, and the question what the player agrees to. The game calls both without asking whether they are there. */

import { type Ads, ask, type Consent, plugin } from '../../native/plugins.ts';

const no = () => false;
const nothing = () => {};
/** On a device without the plug-in. */
const without: Ads = {
  initialize: nothing,
  isInitialized: no,
  onEvent: nothing,
  loadRewardedAd: nothing,
  isRewardedAdReady: no,
  showRewardedAd: nothing,
  setRewardedAdExtraParameter: nothing,
  loadInterstitial: nothing,
  isInterstitialReady: no,
  showInterstitial: nothing,
  hasUserConsent: no,
  setHasUserConsent: nothing,
  isDoNotSell: no,
  setDoNotSell: nothing,
  isTablet: no,
  setUserId: nothing,
  setMuted: nothing,
  addSegment: nothing,
  trackEvent: nothing,
  setVerboseLogging: nothing,
  setCreativeDebuggerEnabled: nothing,
  setTestDeviceAdvertisingIds: nothing,
  showMediationDebugger: nothing,
};
/** Each call goes to the plug-in where there is one. */
export const ads = Object.fromEntries(
  Object.keys(without).map((operation) => [
    operation,
    (...args: unknown[]) => {
      const plug = plugin('ads') ?? without;
      return Reflect.apply(Reflect.get(plug, operation) as Function, plug, args);
    },
  ]),
) as unknown as Ads;

/** Fails when the plug-in hangs. Only its dialogs may take longer. */
const askConsent = async <T>(question: (plug: Consent) => Promise<T>, otherwise: T): Promise<T> =>
  (await ask('consent', question)) ?? otherwise;
const nothingChosen = { userInteraction: '', controllerId: '', consents: [] };
export const consent: Consent = {
  configure: (options) => askConsent((plug) => plug.configure(options), false),
  isReady: () => askConsent((plug) => plug.isReady(), { shouldCollectConsent: false }),
  showFirstLayer: async () => (await plugin('consent')?.showFirstLayer()) ?? nothingChosen,
  showSecondLayer: async () => (await plugin('consent')?.showSecondLayer()) ?? nothingChosen,
  getConsents: () => askConsent((plug) => plug.getConsents(), []),
  acceptAll: () => askConsent((plug) => plug.acceptAll(), []),
  denyAll: () => askConsent((plug) => plug.denyAll(), []),
  clearUserSession: () => askConsent((plug) => plug.clearUserSession(), undefined),
};
