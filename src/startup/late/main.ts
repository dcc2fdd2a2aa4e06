/**
 * The second script of the app, in the version of the game that this start plays. It finds out who plays, on which
 * device and in which language, and starts the game with that.
 */

// oxlint-disable-next-line import/no-unassigned-import -- all that follows may need it
import '../../native/younger.ts';
import { forgiveStart } from '../../native/client-trials.ts';
import { setupClientType } from '../../native/client-type.ts';
import { deviceReady } from '../../native/device-ready.ts';
import type { Platform } from '../../native/editions.ts';
import { edition, env, isPhone } from '../../native/environment.ts';
import { NoAnswer } from '../../native/http.ts';
import { during, errorTracker, startToLobby } from '../../native/monitoring.ts';
import { translatedPlugins } from '../../native/plugin-bridge.ts';
import { ask } from '../../native/plugins.ts';
import { keepThisClient } from '../../native/updates.ts';
import { stillHere } from '../../runtime/leaving.ts';
import { answered } from '../../runtime/too-long.ts';
import { prepareApple } from '../login/apple.ts';
import { prepareGoogle } from '../login/google.ts';
import { coverWhileLoading } from '../screens/desktop-cover.ts';
import { Screens } from '../screens/screens.ts';
import { postpone, track } from '../services/analytics.ts';
import { prepareAttribution } from '../services/attribution.ts';
import { awake } from '../services/awake.ts';
import { followWindow, noteStart, settleStage } from '../services/desktop.ts';
import { deviceInfo, readDevice } from '../services/device.ts';
import { prepareIds } from '../services/identity.ts';
import { listenToLinks } from '../services/links.ts';
import { cancelNotifications, listenToNotifications, listenToPushes } from '../services/notifications.ts';
import { settings } from '../services/settings-files.ts';
import { prepareSharing, sharing } from '../services/sharing.ts';
import { prepareBilling } from '../services/store.ts';
import { askForTracking } from '../services/tracking.ts';
import { loadConfiguration } from './configuration.ts';
import { listenToDocument } from './document.ts';
import { isAppStarted, startGame } from './game.ts';
import { chooseLanguage, keepLanguage } from './language.ts';
import { choose, isOffered, resume, type GameStart } from './logins.ts';
import { closeReports, hearFirstScript, openReports, report, tuneCrashReports } from './reports.ts';
import { type ScreensApi, windowApi } from './window.ts';

interface Step {
  readonly name: string;
  readonly on?: readonly Platform[];
  /** The player gets into the game without it. */
  readonly isExtra?: true;
  run(): unknown;
}

const phones = ['android', 'ios'] as const;
/** With these the game's files are known, and its services stand on the window. */
const loading: readonly Step[] = [
  { name: 'FirstScript', on: phones, isExtra: true, run: hearFirstScript },
  { name: 'Storage', on: ['windows'], run: () => ask('shell', (shell) => shell.synchronizeStorage()) },
  { name: 'Stage', on: ['windows'], run: settleStage },
  {
    name: 'Configuration',
    run: () => during('DynamicClientLoader', () => Promise.all([loadConfiguration(), chooseLanguage(), screens.loadManifest()])),
  },
  { name: 'EventStream', isExtra: true, run: openReports },
  { name: 'Languages', run: () => screens.offerLanguages(app_vars.language!, app_vars.supportedLanguagesIso ?? []) },
  { name: 'Window', run: openWindow },
];
const entering: readonly Step[] = [
  { name: 'DeviceReady', run: () => during('NativeGlue', () => answered(deviceReady, 'the device')) },
  { name: 'AppsFlyerService', isExtra: true, run: prepareAttribution },
  { name: 'textCommunicatorInstance', on: ['windows'], isExtra: true, run: prepareSharing },
  { name: 'KeepScreenOn', isExtra: true, run: awake.touch },
  { name: 'Device', run: readDevice },
  { name: 'Identity', run: prepareIds },
  { name: 'CrashReports', on: ['windows'], run: () => errorTracker.setUser(deviceInfo.uuid) },
  { name: 'CrashReports', on: phones, isExtra: true, run: tuneCrashReports },
  { name: 'Billing', isExtra: true, run: prepareBilling },
  { name: 'SignInWithApple', on: ['ios'], isExtra: true, run: prepareApple },
  { name: 'Idfa', on: ['ios'], isExtra: true, run: askForTracking },
  { name: 'GooglePlayGames', on: ['android'], isExtra: true, run: prepareGoogle },
  { name: 'LocalNotifications', isExtra: true, run: listenToNotifications },
  { name: 'OldNotifications', on: ['windows'], isExtra: true, run: cancelNotifications },
  { name: 'PushNotifications', isExtra: true, run: () => listenToPushes(wantsNotifications()) },
  { name: 'DeepLinks', isExtra: true, run: listenToLinks },
  { name: 'StartOptions', run: resetStartOptions },
  { name: 'SimpleStorage', isExtra: true, run: () => track('FILE_STORAGE_INIT', { storageData: settings.summary() }) },

  { name: 'Login', run: () => hasScreen.then(() => resume(stage)) },
];

async function take(steps: readonly Step[]): Promise<void> {
  for (const { name, on, isExtra, run } of steps) {
    if (on && !on.includes(edition.platform)) continue;
    try {
      await run();
    } catch (error) {
      if (!isExtra) throw error;
      report(`PLUGIN INIT ERROR: [ ${name} ].`, error);
    }
  }
}

function openWindow(): void {
  if (env.release) for (const line of ['log', 'error', 'info', 'warn'] as const) console[line] = () => {}; // players have no use for it
  Object.assign(globalThis, windowApi(stage), { deviceInfo });
  app_vars.textCommunicator = sharing;
  listenToDocument(canvas);
}

/** Whoever has switched them off is not registered again. */
const wantsNotifications = () => !/^(f(alse)?)?$/i.test(settings.get('NotificationsEnabled'));

/** What a developer has set for one start does not outlast it. */
function resetStartOptions(): void {
  const options = {
    is_auto_load: true,
    is_load_from_stage: false,
    is_local_build: false,
    selected_assets_version: 'default',
    client_version: '',
  };
  for (const [key, value] of Object.entries({ ...options, ...(isPhone && { is_pwa: true }) })) localStorage.setItem(key, String(value));
}

const failure = new AbortController();
const stage: GameStart = {
  show(screen) {
    if (screen !== 'splash') forgiveStart(app_vars.client!.version); // now it is up to the player
    void screens.show(screen);
  },
  startGame() {
    if (!isPhone && !isAppStarted()) coverWhileLoading(failure.signal).catch(() => {}); // without it the splash stays
    startGame().catch(stage.fail);
    if (!isPhone) globalThis.enableFrameProcessing = false;
  },
  async fail(reason) {
    await stillHere();
    failure.abort();
    report('OOPS POPUP INITIATOR', reason);
    const isOffline = reason instanceof NoAnswer;
    if (isOffline) forgiveStart(app_vars.client!.version);
    screens.fail(isOffline ? 'connectionError' : 'genericError', reason);
    openReports();
  },
};

const openScreens = () =>
  new Screens(canvas, {
    isOffered,
    choose: (login) => void choose(login, stage),
    keepLanguage,
    fail: stage.fail,
  });

function takeOverScreen(): void {
  const api: ScreensApi = {
    __nativePreloader: screens,
    __drawPreloader: () => screens.draw(),
    showClientErrorPopup(reason) {
      if (!window.__nativePreloader) {
        screens = openScreens(); // the game had begun, and can show nothing any more
        takeOverScreen();
      }
      return stage.fail(`showClientErrorPopup: [${String(reason)}]`);
    },
    hideLatePreloader() {
      if (!window.__nativePreloader) return;
      Object.assign(globalThis, { __nativePreloader: undefined, __drawPreloader: undefined });
      screens.dispose();
      closeReports();
      keepThisClient();
    },
  };
  Object.assign(globalThis, api);
}

declare global {
  var hidePreloader: (() => void) | undefined;
}

globalThis.plugins ??= translatedPlugins(); // a desktop's page has its own
globalThis.flash_vars ??= {};
startToLobby.startPreloaderSpan();
postpone('DYNAMIC_CLIENT_LOADING_START');

const canvas = document.getElementById('gameview') as HTMLCanvasElement;
if (!isPhone) {
  setupClientType(env.market);
  noteStart();
  followWindow(canvas);
}
let screens = openScreens();
/** An event of the last session may have left a splash of its own. */
const ownSplash = isPhone && settings.getFlag('IsFeatureOnInLastSession') ? settings.get('UrlInLastSession') : '';
const hasScreen = screens.open(ownSplash).then(() => {
  globalThis.hidePreloader?.(); // on phones the first script has shown the same picture until now
  takeOverScreen();
});
take(loading)
  .finally(() => postpone('DYNAMIC_CLIENT_LOADING_END'))
  .then(() => take(entering))
  .catch(stage.fail);
