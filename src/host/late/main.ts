/**
 * The second script of the app, in the version of the game that this start plays. It finds out who plays, on which
 * device and in which language, and starts the game with that.
 */
import { ClientMonitoringTarget } from '../../runtime/analytics/monitoring.ts';
import { Category, consoleTarget, logger, LogManager } from '../../runtime/log.ts';
import { prepareApple } from '../../startup/login/apple.ts';
import { prepareGoogle } from '../../startup/login/google.ts';
import { Screens } from '../../startup/screens/screens.ts';
import { openAnalytics, postpone, track } from '../../startup/services/analytics.ts';
import { prepareAttribution } from '../../startup/services/attribution.ts';
import { readDevice, watchNetwork } from '../../startup/services/device.ts';
import { askForTracking, prepareIds } from '../../startup/services/identity.ts';
import { listenToLinks } from '../../startup/services/links.ts';
import { listenToNotifications, listenToPushes } from '../../startup/services/notifications.ts';
import { settings } from '../../startup/services/settings-files.ts';
import type { Platform } from '../editions.ts';
import { edition, env, isPhone } from '../environment.ts';
import { NoAnswer } from '../http.ts';
import { startToLobby } from '../monitoring.ts';
import { plugin } from '../plugins.ts';
import { configText, loadConfiguration } from './configuration.ts';
import { startGame } from './game.ts';
import { chooseLanguage, speak } from './language.ts';
import { choose, isOffered, resume, type Stage } from './logins.ts';
import { openWindow } from './window.ts';

const log = logger('LatePreloader', Category.INIT);
/** Until the game has its own, what goes wrong is told to those who can mend it from here. */
const monitoring = new ClientMonitoringTarget();
const targets = [consoleTarget(), monitoring].map((target) => LogManager.DEFAULT.addTarget('WARN', 'FATAL', target));

globalThis.flash_vars ??= {};
const canvas = document.getElementById('gameview') as HTMLCanvasElement;
const screens = new Screens(
  canvas,
  isPhone ? 'public/assets/images/' : '/assets/images/',
  { isOffered, choose: (login) => void guarded(() => choose(login, stage)) },
  speak,
);
const stage: Stage = {
  show: (screen) => void screens.show(screen),
  startGame: () => void guarded(startGame),
};

interface Step {
  readonly name: string;
  readonly on?: Platform;
  /** The player gets into the game without it. */
  readonly isExtra?: true;
  run(): unknown;
}
const steps: readonly Step[] = [
  { name: 'configuration', run: () => Promise.all([loadConfiguration(), chooseLanguage()]) },
  { name: 'analytics', isExtra: true, run: () => openAnalytics(eventService()) },
  { name: 'monitoring', run: () => monitoring.setAnalytics({ logEvent: (_, fields) => track('LOG', fields) }) },
  { name: 'languages', isExtra: true, run: () => screens.offerLanguages(app_vars.language!, app_vars.supportedLanguagesIso ?? []) },
  { name: 'window', run: openWindow },
  { name: 'device ready', run: () => deviceReady },
  { name: 'attribution', isExtra: true, run: prepareAttribution },
  { name: 'device', isExtra: true, run: readDevice },
  { name: 'network', run: watchNetwork },
  { name: 'identity', run: prepareIds },
  { name: 'Apple', on: 'ios', isExtra: true, run: prepareApple },
  { name: 'tracking', on: 'ios', isExtra: true, run: askForTracking },
  { name: 'Google Play Games', on: 'android', isExtra: true, run: prepareGoogle },
  { name: 'Galaxy billing', on: 'android', isExtra: true, run: () => plugin('galaxyBilling')?.setOperationMode(env.release ? 0 : 1) },
  { name: 'notifications', isExtra: true, run: listenToNotifications },
  { name: 'pushes', isExtra: true, run: () => listenToPushes(settings.get('NotificationsEnabled') !== '') },
  { name: 'links', isExtra: true, run: listenToLinks },
  { name: 'settings', isExtra: true, run: () => track('FILE_STORAGE_INIT', { storageData: settings.summary() }) },
  { name: 'login', run: () => resume(stage) },
];

const deviceReady = new Promise<void>((ready) => {
  if (Reflect.get(document, 'deviceready')) ready();
  document.addEventListener('deviceready', () => ready());
});
const eventService = () => configText('event_streaming:service_url') || configText('EVENT_STREAMING_SERVICE_URL');

/** Whatever fails leads to a screen from which the player can begin anew. */
async function guarded(work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    screens.fail(error instanceof NoAnswer ? 'connectionError' : 'genericError', error);
  }
}

async function start(): Promise<void> {
  const ownSplash = settings.getFlag('IsFeatureOnInLastSession') ? settings.get('UrlInLastSession') : '';
  await screens.open(ownSplash);
  globalThis.hidePreloader?.(); // of the first script, which has shown the same until now
  Object.assign(globalThis, {
    __nativePreloader: screens,
    __drawPreloader: () => screens.draw(),
    hideLatePreloader() {
      Object.assign(globalThis, { __nativePreloader: undefined, __drawPreloader: undefined });
      screens.dispose();
      for (const target of targets) target.dispose();
    },
    showClientErrorPopup: (reason: unknown) => screens.fail('genericError', reason),
  });
  startToLobby.startPreloaderSpan();
  postpone('DYNAMIC_CLIENT_LOADING_START');
  for (const { name, on = edition.platform, isExtra, run } of steps) {
    if (on !== edition.platform) continue;
    try {
      await run();
    } catch (error) {
      if (!isExtra) throw error;
      log.error(`The start goes on without: ${name}`, error);
    }
  }
}

declare global {
  var hidePreloader: (() => void) | undefined;
}
void guarded(start);
