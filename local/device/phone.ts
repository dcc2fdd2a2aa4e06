/** The phone as the page shows it: screen, keyboard, speaker, web views and buttons. The game runs in a worker, see `native.ts`. */

import { type HostCallbacks, PointerEventType } from '../../src/native/api.ts';
import { link } from './calls.ts';
import { cinema } from './cinema.ts';
import { type FilmEnd, showFilm } from './film.ts';
import type { FilmCall, FilmState } from './films.ts';
import { keyboard } from './keyboard.ts';
import type { Start } from './native.ts';
import { type SoundCall, speaker } from './speaker.ts';
import { stagePicker } from './stage-picker.ts';
import { pageCounter } from './store/sheet.ts';
import type { Bill, Outcome } from './store/till.ts';
import { webView } from './web-view.ts';

/** What the app wants of the page: all that a worker has not. */
export interface Page {
  /**
   * Without a `value` the entry is removed.
   */
  keep(key: string, value?: string): void;
  sound(player: number, call: SoundCall, value?: unknown): void;
  film(film: number, call: FilmCall, value?: unknown): void;
  showInput(type: string): void;
  hideInput(): void;
  openWebView(page: string, initData: string): void;
  closeWebView(): void;
  setWebViewVisibility(isVisible: boolean): void;
  showExit(language?: string): void;
  /** Hands an address to the system, which opens it beside the game. */
  open(address: string): void;
  fail(why: string): void;
  reload(): void;
  /** Opens the page with another query. */
  go(query: string): void;
  pickStage(stages: string): void;
  /**
   * Returns nothing to wait for: the outcome comes back as a call of its own,
   * `purchaseSheetClosed`, which the worker has registered before it asks. `showFilm` and
   * `filmClosed` work the same way.
   */
  showPurchaseSheet(bill: Bill): void;
  showFilm(language?: string): void;
}
/**
 * What the page may call in the worker. `native.ts` looks a name up in its `calls` first, then
 * among its globals. Of the names below only `start` is there from the beginning; the others are
 * added as the app runs, those for sheet and film anew each time.
 */
export type Host = HostCallbacks & {
  start(canvas: OffscreenCanvas, start: Start): void;
  soundEnded(player: number): void;
  filmed(film: number, event: string, state: FilmState, picture?: VideoFrame): void;
  backPressed(): void;
  purchaseSheetClosed(outcome: Outcome): void;
  filmClosed(end: FilmEnd): void;
};

/**
 * Sets the app's entries apart from others in the same storage. It is added in `keep` and cut off
 * again for `kept`, so the worker never sees it.
 */
const prefix = 'phone:';
const wanted = Object.fromEntries(new URLSearchParams(location.search));
const canvas = document.querySelector('canvas')!;
// Device pixels: a window 800 wide at a ratio of 2 gives 1600. The size must be set before the
// canvas is handed over, since the page may not change it afterwards.
canvas.width = innerWidth * devicePixelRatio;
canvas.height = innerHeight * devicePixelRatio;

const page = {
  keep(key, value) {
    if (value === undefined) localStorage.removeItem(prefix + key);
    else localStorage.setItem(prefix + key, value);
  },
  showExit: (language) => confirm(language === 'de' ? 'Glimmerbay beenden?' : 'Exit Glimmerbay?') && location.replace('about:blank'),
  // A link of the game's own only changes the hash, which the `hashchange` listener passes on to
  // the running app.
  open: (address) => (address.startsWith('glimmerbay:') ? location.replace(`#${address}`) : void window.open(address)),
  fail(why) {
    document.querySelector('output')!.textContent = why;
    document.querySelector<HTMLDialogElement>('#failed')!.showModal();
  },
  reload: () => location.reload(),
  go: (query) => (location.search = query),
  showPurchaseSheet: (bill) => void pageCounter.showSheet(bill).then(host.purchaseSheetClosed),
  showFilm: (language) => void showFilm(language).then(host.filmClosed),
} satisfies Partial<Page>;

const worker = new Worker(new URL('./native.ts', import.meta.url), { type: 'module', name: 'phone' });
/**
 * Names are looked up when a call arrives, so `calls` can follow below; it has to, because several
 * of its parts need `host`.
 */
const host: Host = link<Host>(worker as never, (name) => calls[name as keyof Page]);
const isStrange = wanted['host'] === 'stranger';
/** Where a page of the app's package is. */
const addressOf = (page: string) => (isStrange ? `/app/${wanted['market'] ?? 'googleplay'}/${page}` : page.replace('public/', '/'));
const calls: Page = { ...page, ...keyboard(host), ...speaker(host), ...cinema(host), ...webView(host, addressOf), ...stagePicker(host) };
// A script that cannot be loaded causes a plain event. An `ErrorEvent` comes from code that did
// run, and `native.ts` listens for those itself.
worker.addEventListener('error', (event) => event instanceof ErrorEvent || page.fail('Its host could not be loaded.'));

// A canvas can be handed over only once, so another start needs a new document. `kept` is a copy
// of the stored entries, as a worker has no `localStorage`; changes come back through `keep`. For
// `isDebug`, `build` in the query outranks the mode.
host.start(canvas.transferControlToOffscreen(), {
  wanted,
  isDebug: (wanted['build'] ?? (import.meta.env.MODE === 'production' ? 'release' : 'debug')) === 'debug',
  assets: wanted['assets'] ?? '720',
  link: location.hash.slice(1),
  kept: Object.entries<string>(localStorage).flatMap(([key, value]) => (key.startsWith(prefix) ? [[key.slice(prefix.length), value]] : [])),
  names: { __platform: navigator.platform, __userAgent: navigator.userAgent },
});

const { PRESS, MOVE, RELEASE } = PointerEventType;
/**
 * A cancelled touch counts as a release, or the game would believe the finger still down.
 */
const touches = { pointerdown: PRESS, pointermove: MOVE, pointerup: RELEASE, pointercancel: RELEASE };
for (const [name, type] of Object.entries(touches))
  canvas.addEventListener(name as keyof typeof touches, ({ offsetX, offsetY, pointerId }) => {
    if (type === PRESS) canvas.setPointerCapture(pointerId); // a finger that lifts beside the screen has lifted too
    // From the page's pixels to the canvas's: 1600 shown 800 wide makes 2, so a touch at 100
    // arrives as 200.
    const scale = canvas.width / canvas.clientWidth;
    host.__nativeMouseEvent(type, offsetX * scale, offsetY * scale, pointerId);
  });
addEventListener('keydown', ({ key }) => key === 'Escape' && host.backPressed());
addEventListener('hashchange', () => host.__onIntent({ dataString: location.hash.slice(1) }));
new BroadcastChannel('app links').addEventListener('message', ({ data }) => host.__onIntent({ dataString: data })); // from the checkout page
// The worker has no document that could become hidden, so the page tells it.
document.addEventListener('visibilitychange', () => host.__documentDispatchEvent(document.hidden ? 'pause' : 'resume'));
for (const name of ['online', 'offline']) addEventListener(name, () => host.__documentDispatchEvent(name));
