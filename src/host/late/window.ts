import { plugin } from '../plugins.ts';
import { startAttribution } from '../../startup/services/attribution.ts';
import { describePlayer, registerPushes, schedule, unregisterPushes } from '../../startup/services/notifications.ts';
import { ads, awake, checkPermission, consent, logEvent, openSettings, openStorePage, sharing } from '../../startup/services/phone.ts';
import type { Screens } from '../../startup/screens/screens.ts';
import { secureStorage } from '../../startup/services/secure-storage.ts';
import { openLink } from '../../startup/services/links.ts';
import { Category, logger } from '../../runtime/log.ts';
import { host } from '../api.ts';
import { env } from '../environment.ts';
import { isOnline } from '../http.ts';
import { configuration } from './configuration.ts';
import { speak } from './language.ts';
import { connect, getLoginType, logOut, setLoginType } from './logins.ts';
import { mayPassThrough } from './pass-through.ts';

/** The start-up screens, which the game covers in the end. */
interface ScreensApi {
  __nativePreloader: Screens;
  __drawPreloader(): void;
  hideLatePreloader(): void;
  showClientErrorPopup(reason: unknown): void;
}
declare global {
  interface Window extends Partial<typeof api & ScreensApi> {}
}

const log = logger('Window', Category.INIT);

let appState: 'appResumed' | 'appPaused' = 'appResumed';

/** What the game can call in these scripts, by the names on `window` under which all its versions know it. */
export const api = {
  getDynamicConfigInstance: configuration,
  getMarketVersion: () => env.marketVersion,
  getEmbeddedClientVersion: () => env.clientVersion,
  getAppState: () => appState,
  isOnline,
  isPassThroughEnabled: mayPassThrough,
  handleOpenURL: openLink,

  getLoginType,
  setLoginType,
  connectToSN: () => connect('facebook'),
  connectToAppleAsync: () => connect('apple'),
  getSecureStorageInstance: () => secureStorage,
  pageReloadWithLocale(language: string): void {
    speak(language);
    location.reload();
  },
  /** Decides at the next start how urgent a new version is. */
  setUserLevel: (level: number) => localStorage.setItem('userLevel', String(level)),

  clipboardPaste: async () =>
    (await plugin('clipboard')
      ?.read()
      .catch(() => '')) ?? '',
  clipboardCopy: async (text: string) => plugin('clipboard')?.write(text),
  openExternalLink: (address: string) => plugin('browser')?.open(address),
  openExternalBrowser: (address: string) => plugin('app')?.open(address),

  initAppsFlyerFromClient: startAttribution,
  getIdfaInfo: async () => plugin('tracking')?.getStatus(),
  getIdfaRequestEnabled: async () => plugin('tracking')?.mayAsk(),
  isAppNotificationsEnabled: async () => (await plugin('notifications')?.isPermitted()) ?? false,
  registerPushNotifications: registerPushes,
  unregisterPushNotifications: unregisterPushes,
  openGBNotificationSettings: () => openSettings('notification_id&path=com.mirabond.glimmerbay'),
  isNativeRateUsAvailable: () => plugin('review')?.isSupported ?? false,
  invokeNativeRateUs: () => plugin('review')?.rate(),
  launchNativeMarket: () => plugin('review')?.openStore(),
  getTextCommunicatorInstance: () => sharing,
  getAgeSignalsPlugin: () => plugin('ageSignals'),
  appLovinPlugin: ads,
  usercentricsPlugin: consent,
};

/** What the game and the host call out in the document. */
const heard: Readonly<Record<string, (detail: never) => unknown>> = {
  pause: () => change('appPaused'),
  resume: () => change('appResumed'),
  onAppPaused: awake.pause,
  onAppResumed: awake.touch,
  keepScreenTurnOn: () => awake.want(true),
  keepScreenTurnOff: () => awake.want(false),
  requestLogout: logOut,
  async facebookLogout() {
    await plugin('facebook')
      ?.logout()
      .catch(() => {}); // the player wants out, whatever Facebook says
    logOut();
  },
  openRatePage: openStorePage,
  openUpdatePage: openStorePage,
  openNativeSettings: ({ setting }: { readonly setting: string }) => openSettings(setting),
  checkPermission: ({ permission }: { readonly permission: string }) => checkPermission(permission),
  analyticsLogEvent: logEvent,
  scheduleNotifications: schedule,
  cancelNotifications: () => plugin('notifications')?.cancelAll(),
  UpdPushUserInfo: describePlayer,
  /** The host puts it into its crash reports. */
  crashContextUpdated: ({ userId, userLevel, userTierName, sessionId }: CrashContext) =>
    host.__onCrashContextUpdated?.(userId, userLevel, userTierName, sessionId),
  nativeLoaderFail: ({ url, status, errorCode }: LostFile) => log.warn(`${url} can't be had. Status: ${status}, error: ${errorCode}`),
};
interface CrashContext {
  readonly userId: string;
  readonly userLevel: number;
  readonly userTierName: string;
  readonly sessionId: string;
}
interface LostFile {
  readonly url: string;
  readonly status: number;
  readonly errorCode?: number;
}

/** The game asks for it on its canvas, and hears there what has become of it. */
async function toggleFullScreen({ target }: Event): Promise<void> {
  const canvas = target as HTMLCanvasElement & { onFullScreenChanged?(isFull: boolean): void };
  await (document.fullscreenElement ? document.exitFullscreen() : canvas.requestFullscreen());
  canvas.onFullScreenChanged?.(document.fullscreenElement !== null);
}

function change(state: typeof appState): void {
  appState = state;
  document.dispatchEvent(new CustomEvent(state === 'appPaused' ? 'onAppPaused' : 'onAppResumed'));
}

export function openWindow(): void {
  Object.assign(globalThis, api);
  for (const [name, listener] of Object.entries(heard))
    document.addEventListener(name, (event) => listener((event as CustomEvent).detail as never));
  const canvas = document.getElementById('gameview')!;
  canvas.addEventListener('mouseup', awake.touch);
  canvas.addEventListener('toggleFullScreen', toggleFullScreen);
  awake.touch();
}
