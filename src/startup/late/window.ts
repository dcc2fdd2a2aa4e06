import { env, isPhone } from '../../native/environment.ts';
import { isOnline } from '../../native/http.ts';
import { errorTracker } from '../../native/monitoring.ts';
import { plugin, tryToAsk } from '../../native/plugins.ts';
import { acquirePermissions } from '../login/facebook.ts';
import type { Screens } from '../screens/screens.ts';
import { ads, consent } from '../services/ads.ts';
import { postpone, track } from '../services/analytics.ts';
import { startAttribution } from '../services/attribution.ts';
import { deviceInfo } from '../services/device.ts';
import { openLink } from '../services/links.ts';
import { isAppNotificationsEnabled, registerPushes, unregisterPushes } from '../services/notifications.ts';
import { secureStorage } from '../services/secure-storage.ts';
import { settings } from '../services/settings-files.ts';
import { sharing } from '../services/sharing.ts';
import { rating } from '../services/store.ts';
import { openNotificationSettings } from '../services/system.ts';
import { getIdfaInfo, getIdfaRequestEnabled } from '../services/tracking.ts';
import { configuration } from './configuration.ts';
import { getAppState } from './document.ts';
import { isAppStarted } from './game.ts';
import { keepLanguage } from './language.ts';
import { choose, connect, getLoginType, isOffered, setLoginType, type GameStart, tryToConnect } from './logins.ts';
import { mayPassThrough } from './pass-through.ts';

/** The start-up screens, which are there from the first moment until the game covers them. */
export interface ScreensApi {
  __nativePreloader: Screens;
  __drawPreloader(): void;
  hideLatePreloader(): void;
  showClientErrorPopup(reason: unknown): void;
}
declare global {
  interface Window extends Partial<ReturnType<typeof windowApi> & ScreensApi> {
    /** The game's, once it runs. */
    pageReload?(): void;
  }
}

/** What the game can call in these scripts, by the names on `window` under which all its versions know it. */
export const windowApi = (stage: GameStart) => ({
  // the app
  getDynamicConfigInstance: configuration,
  getMarketVersion: () => env.marketVersion,
  getEmbeddedClientVersion: () => env.clientVersion,
  getAppState,
  isAppStarted,
  startApp: stage.startGame,
  pageReloadWithLocale(language: string): void {
    keepLanguage(language);
    if (window.pageReload) window.pageReload();
    else location.reload();
  },
  /** Decides at the next start how urgent a new version is. */
  setUserLevel: (level: number) => localStorage.setItem('userLevel', String(level)),

  // logins
  getLoginType,
  setLoginType,
  isPassThroughEnabled: mayPassThrough,
  onLaterClick: () => choose('guest', stage),
  onFacebookClick: () => choose('facebook', stage),
  onAppleClick: () => (isPhone ? choose('apple', stage) : undefined),
  onGooglePlayGamesClick: () => choose('google', stage),
  isLoginOffered: isOffered,
  connectTo: connect,
  acquireFacebookPermissions: acquirePermissions,
  connectToSN: () => tryToConnect('facebook'),
  connectToApple: () => tryToConnect('apple'),
  connectToAppleAsync: () => connect('apple'),

  // the device
  getDeviceInfo: () => deviceInfo,
  getPixelRatio: () => globalThis.devicePixelRatio || 1,
  getSimpleStorageInstance: () => settings,
  getSecureStorageInstance: () => secureStorage,
  getAgeSignalsPlugin: () => plugin('ageSignals'),
  isOnline,
  clipboardPaste: async () => (await tryToAsk('clipboard', (plug) => plug.read())) ?? '',
  clipboardCopy: (text: string) => tryToAsk('clipboard', (plug) => plug.write(text)),

  // out of the game, and back
  handleOpenURL: openLink,
  openExternalLink: (address: string) => plugin('browser')?.open(address),
  openExternalBrowser: (address: string) => plugin('app')?.open(address),
  getTextCommunicatorInstance: () => sharing,
  isNativeRateUsAvailable: rating.isAvailable,
  invokeNativeRateUs: rating.ask,
  launchNativeMarket: rating.openStore,

  // notifications
  isAppNotificationsEnabled,
  registerPushNotifications: registerPushes,
  unregisterPushNotifications: unregisterPushes,
  openGBNotificationSettings: openNotificationSettings,

  // advertisements
  initAppsFlyerFromClient: startAttribution,
  getIdfaInfo,
  getIdfaRequestEnabled,
  appLovinPlugin: ads,
  usercentricsPlugin: consent,

  // reports
  getEventStreamEventsInstance: () => ({ track, postpone }),
  sendError: errorTracker.captureException,
  sendSentryMsg: errorTracker.captureException,
  sendMessage: errorTracker.sendMessage,

  // These mean something on the web only, but the game calls them everywhere.
  loginDataAvailable: () => false,
  getBrowserLanguageInIso: () => 'en',
  displayFlashScreenshot(_picture: unknown): void {},
  hideFlashScreenshot(_picture: unknown): void {},
});
