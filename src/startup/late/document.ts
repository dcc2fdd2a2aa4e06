import { host } from '../../native/api.ts';
import { edition, isPhone } from '../../native/environment.ts';
import { errorTracker } from '../../native/monitoring.ts';
import { type Pairs, tryToAsk } from '../../native/plugins.ts';
import { withoutQuery } from '../../runtime/base/uri.ts';
import { Category, logger } from '../../runtime/log.ts';
import { awake } from '../services/awake.ts';
import { restartAfterLoss } from '../services/desktop.ts';
import { networkChanged } from '../services/device.ts';
import { offerFullScreen } from '../services/full-screen.ts';
import { cancelNotifications, describePlayer, schedule } from '../services/notifications.ts';
import { keepFile, type SettingsFile } from '../services/settings-files.ts';
import { openStorePage } from '../services/store.ts';
import { checkPermission, openSettings } from '../services/system.ts';
import { tell } from '../services/tell.ts';
import { hearLink } from './language.ts';
import { logOut, logOutOfFacebook } from './logins.ts';

const log = logger('Preloader', Category.INIT);

let appState: 'appResumed' | 'appPaused' = 'appResumed';
export const getAppState = (): typeof appState => appState;

/** What the game and the app call out in the document, with the `detail` that comes along. */
const heard = {
  pause() {
    appState = 'appPaused';
    awake.pause();
    tell('onAppPaused');
  },
  resume() {
    appState = 'appResumed';
    errorTracker.resetSessionStartTime();
    awake.touch();
    tell('onAppResumed');
  },
  online: () => networkChanged(true),
  offline: () => networkChanged(false),
  deeplinksUpdate: hearLink,
  keepScreenTurnOn: () => awake.want(true),
  keepScreenTurnOff: () => awake.want(false),

  requestLogout: logOut,
  facebookLogout: logOutOfFacebook,
  setObjDataOnDisk: (file: SettingsFile | null) => file && keepFile(file),
  setDataOnDisk: (file: ReadonlyMap<string, unknown> | null) => file && keepFile(recordOf(file) as unknown as SettingsFile),

  openRatePage: openStorePage,
  openUpdatePage: openStorePage,
  openNativeSettings: ({ setting }: { readonly setting: string }) => openSettings(setting),
  checkPermission: ({ permission }: { readonly permission: string }) => checkPermission(permission),
  scheduleNotifications: schedule,
  cancelNotifications,
  UpdPushUserInfo: (player: ReadonlyMap<string, unknown>) => describePlayer(recordOf(player)),

  analyticsLogEvent: ({ name, params }: { readonly name: string; readonly params: object }) =>
    edition.can('firebase') && tryToAsk('analytics', (plug) => plug.logEvent(name, params)),
  reportAdWordsConversion: ({ value, isSale }: { readonly value: string; readonly isSale: boolean }) =>
    tryToAsk('conversions', (plug) => plug.report(value, isSale)),
  /** The app puts it into its crash reports. */
  crashContextUpdated({ userId, userLevel, userTierName, sessionId }: CrashContext) {
    errorTracker.setUser(userId);
    if (isPhone) host.__onCrashContextUpdated(userId, String(userLevel), userTierName, sessionId);
    else log.info(`Crash context updated: _userId - ${userId} _userLevel - ${userLevel} _userTierName - ${userTierName}`); // a session's id is a key
  },
  nativeLoaderFail({ url, status, errorCode, headers }: LostFile) {
    const trace = /x-grn:(.*)/.exec(String(headers))?.[1]?.trim() ?? 'none';
    errorTracker.sendMessage(`NativeLoaderFail Network error: ${errorCode}, X-Grn: ${trace}, Status: ${status}, Url: ${withoutQuery(url)}`);
  },

  closeHeyThere: () => isPhone || location.reload(),
  gl_context_lost: () => isPhone || restartAfterLoss(),
} satisfies Record<string, (detail: never) => unknown>;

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
  readonly headers?: unknown;
}

const recordOf = (map: ReadonlyMap<string, unknown>): Pairs => Object.fromEntries(map);

declare global {
  /** What the game hands over with each of these events. */
  type PreloaderEvents = { readonly [Name in keyof typeof heard]: Parameters<(typeof heard)[Name]>[0] };
}

export function listenToDocument(canvas: HTMLCanvasElement): void {
  for (const [name, listener] of Object.entries(heard))
    document.addEventListener(name, (event) => listener((event as CustomEvent).detail as never));
  canvas.addEventListener('mouseup', awake.touch);
  offerFullScreen(canvas);
}
