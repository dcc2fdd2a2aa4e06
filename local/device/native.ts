/**
 * The native part of the phone app, in a worker: a worker has no document, and what else it has of a browser is taken
 * from it before the game's scripts run. The modules beside this one have taken what they need before that.
 */

import { type HostApi, host, ResourceType } from '../../src/native/api.ts';
import { editions, type Market } from '../../src/native/editions.ts';
import { link as connect } from './calls.ts';
import { drawingOn } from './drawing.ts';
import { becomeEngine, type Device } from './engine.ts';
import { preload } from './files.ts';
import type { FilmEnd } from './film.ts';
import { filmsOf } from './films.ts';
import { allForeign, deviceDetails, place } from './foreign.ts';
import type { Page } from './phone.ts';
import { pluginsFor } from './plugins.ts';
import { run } from './scripts.ts';
import { soundsOf } from './sounds.ts';
import { timeStart } from './stopwatch.ts';
import { type Counter, storePlugins } from './store/stores.ts';
import { workersOn } from './workers.ts';

export interface Start extends Device {
  /** The query of the page's address: says what to run. */
  readonly wanted: Readonly<Record<string, string>>;
  /** The link that has opened the app. */
  readonly link: string;
}

const { requestAnimationFrame } = globalThis;
const calls: Record<string, (...args: any[]) => void> = {
  start: (canvas, how) => void start(canvas, how).catch((error: unknown) => page.fail(String(error))),
};
/** The page may call whatever the app can call in the scripts. */
const page = connect<Page>(globalThis as never, (name) => calls[name] ?? Reflect.get(globalThis, name));
addEventListener('error', ({ error, filename, lineno, colno }) => host.__onError?.(error, filename, lineno, colno));
addEventListener('unhandledrejection', (event) => {
  if (!host.__onError) return;
  event.preventDefault(); // a phone has no browser that would write it down, too
  host.__onError(event.reason, '', 0, 0, event.promise);
});

const counter: Counter = {
  showSheet: (bill) => new Promise((closed) => ((calls['purchaseSheetClosed'] = closed), page.showPurchaseSheet(bill))),
  crash: page.reload,
};

const showFilm = () => new Promise<FilmEnd>((closed) => ((calls['filmClosed'] = closed), page.showFilm(app_vars.language)));

async function start(canvas: OffscreenCanvas, { wanted, link, ...device }: Start): Promise<void> {
  const market = (wanted['market'] ?? 'googleplay') as Market;
  const notch = Number(wanted['notch'] ?? 0);
  const insets =
    canvas.height > canvas.width ? { left: 0, top: notch, bottom: notch / 2 } : { left: notch, right: notch, bottom: notch / 2 };
  if (!['android', 'ios'].includes(editions[market]?.platform)) throw new Error(`No phone has its apps from "${market}".`);
  const strangeApp = wanted['host'] === 'stranger' ? market : undefined;
  // An app has its first picture at hand before any script runs.
  if (!strangeApp) void preload(`public/assets/images/splash${canvas.height > canvas.width ? '-upright' : ''}.webp`, ResourceType.IMAGE);
  const { functions: sound, soundEnded } = soundsOf((...call) => page.sound(...call));
  const { functions: film, filmed } = filmsOf((...call) => page.film(...call));
  Object.assign(calls, { soundEnded, filmed });
  const plugins = {
    ...pluginsFor(wanted, page.open, (...line) => host.log(...line), showFilm),
    ...storePlugins(market, wanted, counter),
  };
  const runScript = becomeEngine({ ...device, strangeApp }, page.keep, {
    ...drawingOn(canvas, wanted['webgl'] !== '1'),
    ...sound,
    ...film,
    ...workersOn({ ...device, strangeApp }, page.keep),
    ...(!strangeApp && { plugins, __market: market }),
    ...(wanted['stage'] && { __pickStage: page.pickStage }),
    __setBackButtonCallback: (pressed) => (calls['backPressed'] = pressed),
    __showInput: page.showInput,
    __hideInput: page.hideInput,
    __openWebView: page.openWebView,
    __closeWebView: page.closeWebView,
    __setWebViewVisibility: page.setWebViewVisibility,
    __showExitApplicationDialog: () => page.showExit(app_vars.language),
    __reload: page.reload,
    __getSafeInsets: () => insets,
  } satisfies Partial<HostApi & Pick<typeof globalThis, 'plugins'>>);

  await runScript('client/bridge.js');
  host.initExtCrashHandler();
  host.initCaptcha();
  if (wanted['login'] === 'guest' && !localStorage.getItem('Settings_LastLoginTypeBackup'))
    localStorage.setItem('Settings_LastLoginTypeBackup', '1'); // as if they had played before
  host.__onIntent({ dataString: link });
  const frame = () => {
    requestAnimationFrame(frame);
    host.__onFrame();
  };
  requestAnimationFrame(frame);
  if (strangeApp) {
    await runScript('client/early-preloader.js');
    place(allForeign({ ...plugins, deviceDetails: deviceDetails(plugins.device!) }));
  } else {
    timeStart();
    await run(wanted, page.go);
  }
  host.__documentDispatchEvent('deviceready');
}
