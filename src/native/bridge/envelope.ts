import { host, type HostApi, ResourceType } from '../api.ts';

declare global {
  /** There on phones only. */
  var __native: NativeEnvelope | undefined;
}

/** What is handed on to the app as it is. */
const forwards = {
  logRaw: '__logRaw',
  addNavigationBreadcrumb: '__addNavigationBreadcrumb',
  printToAttachmentBuffer: '__printToAttachmentBuffer',
  retrieveLastSentryAnrEvent: '__retrieveLastSentryAnrEvent',
  getDeviceTotalMemory: '__getDeviceTotalMemory',
  getFps: '__getFps',
  getSafeInsets: '__getSafeInsets',
  getStatistic: '__getStatistic',
  getAppDataPath: '__getAppDataPath',
  getHostAddress: '__requestHostAddress',
  removeResource: '__removeCachedFile',
  isDownloadedAsset: '__isDownloadedAsset',
  getSplittedImagesList: '__getSplittedImagesList',
  getLoadedClients: '__getLoadedClients',
  removeLoadedClient: '__removeLoadedClient',
  keepAwake: '__keepAwake',
  allowSleep: '__allowSleep',
  hideInput: '__hideInput',
  setBackButtonCallback: '__setBackButtonCallback',
  showExitApplicationDialog: '__showExitApplicationDialog',
  setNotificationEnabledMode: '__setNotificationEnabledMode',
  postMessage: '__postMessage',
  closeWebView: '__closeWebView',
} as const satisfies Readonly<Record<string, keyof HostApi>>;

export type NativeEnvelope = Envelope & { readonly [name in keyof typeof forwards]: HostApi[(typeof forwards)[name]] };

type Answer = (status: number, headers?: string, error?: number) => void;

/** Files that belong to the game's content stay on the device. */
const marker = '/qp_fb_en_client/assets/';
const pause = 50; // ms before a file is asked for again
const isFinal = (status: number) => (status >= 200 && status < 400 && status !== 206) || [401, 403, 404].includes(status);

/** How scripts reach the app's cache, its log and the device. */
class Envelope {
  readonly marker = marker;
  readonly isWebpSupported = true;
  readonly cacheStats = { filesHit: 0, filesMiss: 0, bytesHit: 0, bytesMiss: 0 };
  /** Who waits for a file that is on its way. */
  readonly urlCallbacksMap = new Map<string, Answer[]>();
  /** Told how high the keyboard stands. */
  onKeyboardHeightChanged: ((height: number) => void) | undefined;
  /** Machines whose files are on the device. */
  readonly #games = new Map<string, boolean>();

  /** Brings a file into the cache. Whoever asks for one that is on its way waits for the same. */
  preloadResource(address: string | null | undefined, type: ResourceType, done: Answer, targetResolution?: number): void {
    if (!address || address === 'null' || address === 'undefined') return done(404);
    const waiting = this.urlCallbacksMap.get(address);
    if (waiting) return void waiting.push(done);
    this.urlCallbacksMap.set(address, [done]);
    let retries = type === ResourceType.ARCHIVE ? 0 : 3;
    const ask = () =>
      host.__preloadResource(
        address,
        type,
        (status, size = 0, headers, errorCode) => {
          if (isFinal(status)) {
            dispatch(host, 'resourceDownloadingResult', { status, url: address, size });
            const kind = headers ? 'Miss' : 'Hit';
            this.cacheStats[`files${kind}`]++;
            this.cacheStats[`bytes${kind}`] += size;
          } else if (retries-- > 0) return void setTimeout(ask, pause);
          else dispatch(host.document, 'nativeLoaderFail', { url: address, status, errorCode, headers });
          this.callCallbacks(address, status, headers, errorCode);
        },
        targetResolution,
        this.isPersistent(address),
      );
    ask();
  }
  callCallbacks(address: string, ...answer: Parameters<Answer>): void {
    const waiting = this.urlCallbacksMap.get(address) ?? [];
    this.urlCallbacksMap.delete(address);
    for (const done of waiting) done(...answer);
  }

  openResource(address: unknown, type: ResourceType, clone?: boolean): ReturnType<HostApi['__openResource']> | null {
    if (typeof address !== 'string') return null;
    const resource = host.__openResource(address, type, clone);
    const game = /\/game(\d+)\//.exec(address)?.[1];
    if (resource && game) this.markDownloadedGame(game);
    return resource;
  }
  isPersistent(address: string): boolean {
    return address.includes(marker);
  }

  isDownloadedGame(id: string | number): boolean {
    const key = String(id);
    const isThere = this.#games.get(key) ?? host.localStorage.getItem(`is_downloaded_${id}`) === '1';
    this.#games.set(key, isThere);
    return isThere;
  }
  markDownloadedGame(id: string | number): void {
    if (!this.#games.get(String(id))) this.#mark(id, true, 'marked as downloaded');
  }
  deleteGame(id: string | number): void {
    this.#mark(id, false, 'was deleted');
  }
  #mark(id: string | number, isThere: boolean, what: string): void {
    this.#games.set(String(id), isThere);
    host.localStorage.setItem(`is_downloaded_${id}`, isThere ? '1' : '');
    this.log(`Game::${id} ${what}`);
  }

  log(...line: unknown[]): void {
    host.log(line.map((part) => (typeof part === 'object' ? written(part) : part)).join(' '));
  }
  isLowPerformanceMode(): boolean {
    return String(host.app_vars.is_low_performance) === 'true';
  }
  showInput(type: string, heightChanged?: (height: number) => void): void {
    this.onKeyboardHeightChanged = heightChanged;
    host.__showInput(type);
  }
  vibrate(): void {}
  /** The canvas of the game; the main context has one. */
  getGameView(): HTMLCanvasElement | null {
    return null;
  }
}

/** Worker contexts have no document. */
const dispatch = (target: Pick<EventTarget, 'dispatchEvent'> | undefined, type: string, detail: object): void =>
  void target?.dispatchEvent(new CustomEvent(type, { detail }));

function written(part: unknown): string {
  try {
    return JSON.stringify(part);
  } catch {
    return '{complex_object}';
  }
}

export function newEnvelope(): NativeEnvelope {
  const calls = Object.entries(forwards).map(([name, own]) => [name, (...args: unknown[]) => (host[own] as Function)(...args)]);
  return Object.assign(new Envelope(), Object.fromEntries(calls));
}
