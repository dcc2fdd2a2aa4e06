/**
 * The first script on a phone. There is no browser there: this one makes the part of it that the game needs, out of
 * what the app offers. All that runs later in the same context finds a `window` with a `document`.
 */

// oxlint-disable-next-line import/no-unassigned-import -- all that follows may need it
import '../younger.ts';
import { host } from '../api.ts';
import * as document from './document.ts';
import * as elements from './elements.ts';
import { CustomEvent } from './events.ts';
import { initKeys, initTouch } from './input.ts';
import { initOnIntent } from './intents.ts';
import * as pictures from './pictures.ts';
import { classes, initCommon, install, newLocation } from './scope.ts';
import * as graph from './sound-graph.ts';
import * as sound from './sound.ts';
import { initCaptcha, initWebViews } from './web-views.ts';

const newOwnLocation = () => ({ ...newLocation(), reload: () => host.__reload() });

for (const name of ['window', 'global', 'self']) if (!(name in globalThis)) install({ [name]: globalThis });
const { HTMLCanvasElement, HTMLImageElement } = pictures;
install({
  ...classes,
  ...elements,
  ...document,
  ...graph,
  ...sound,
  HTMLCanvasElement,
  HTMLImageElement,
  Image: HTMLImageElement,
  Intl: { getCanonicalLocales: () => [] },
  androidBridge: { postMessage: (message: unknown) => host.__native!.postMessage(message) },
  screen: {},
  document: new document.NativeDocument(newOwnLocation()),
});
Object.defineProperty(globalThis, 'location', { get: newOwnLocation, enumerable: true, configurable: true });
host.document.addEventListener('deviceready', () => {
  Object.assign(host.document, { deviceready: true });
  install({ skipLocalNotificationReady: true });
});
initTouch();
initKeys();
initCommon(() => host.__native!.getGameView()!);

let gameView: document.NativeGameView | undefined;
host.__native!.getGameView = () => {
  gameView ??= new elements.HTMLDivElement().appendChild(new document.NativeGameView());
  return gameView as never;
};

const drawGame = host.__onFrame;
const selection = { removeAllRanges() {} };
install({
  __onFrame() {
    drawGame();
    host.__drawPreloader?.(); // over the game, until the game hides it
  },
  __documentDispatchEvent: (type: string) => void host.document.dispatchEvent(new CustomEvent(type) as never),
  getSelection: () => selection,
  focus() {},
});
initOnIntent();
initWebViews();
install({
  zlib: { unzip: (data: Uint8Array) => host.__unzip(data, false), inflateRaw: (data: Uint8Array) => host.__unzip(data, true) },
  initCaptcha,
  /** What the app reports now waits in `app_vars` for the game. */
  initExtCrashHandler() {
    const events: NonNullable<typeof app_vars.earlyEvents> = (app_vars.earlyEvents = []);
    const report = (name: string, params?: unknown) => void events.push({ name, params });
    install({ __earlyEventStream: report, __onSentryCrashDetect: () => report('BEHAVIOR_APP_CLOSED_ABNORMALLY') });
  },
});

declare global {
  /** Draws what is seen before the game is there. */
  var __drawPreloader: (() => void) | undefined;
}
