/** Advertisements, and the question what the player agrees to. The game calls both without asking whether they are there. */

import { type Ads, type Consent, plugin, type Plugins } from '../../native/plugins.ts';

/** Each call goes to the plug-in, or on a device without it to the function of the same name in `without`. */
function facade<N extends 'ads' | 'consent'>(name: N, without: Plugins[N]): Plugins[N] {
  const forward =
    (operation: string) =>
    (...args: unknown[]) => {
      const plug = plugin(name) ?? without;
      return Reflect.apply(Reflect.get(plug, operation) as Function, plug, args);
    };
  return Object.fromEntries(Object.keys(without).map((operation) => [operation, forward(operation)])) as unknown as Plugins[N];
}

const no = () => false;
const nothing = () => {};
export const ads: Ads = facade('ads', {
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
});

const nothingChosen = async () => ({ userInteraction: '', controllerId: '', consents: [] });
const noConsents = async () => [];
export const consent: Consent = facade('consent', {
  configure: async () => false,
  isReady: async () => ({ shouldCollectConsent: false }),
  showFirstLayer: nothingChosen,
  showSecondLayer: nothingChosen,
  getConsents: noConsents,
  acceptAll: noConsents,
  denyAll: noConsents,
  clearUserSession: async () => {},
});
