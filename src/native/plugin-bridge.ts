/** How the game calls the plug-ins of an app, and what it makes of their answers. `places` says where they are. */

import { asked, places, type Plug, plugAt, promised, translated, type Translations } from '../runtime/plugin-places.ts';
import type { AdEvent, Pairs, Plugins } from './plugins.ts';

/** Some plug-ins answer with a text of JSON. */
const read = (answer: unknown): any => (typeof answer === 'string' ? JSON.parse(answer) : answer);

/**
 * Each entry takes the raw plug-in and returns the shape that `Plugins` promises, so game code
 * never meets the differences between stores. `shell` and `sharing` have no entry here. A method
 * that needs no change goes through `promised` under its own name.
 */
const translations: Translations<Plugins> = {
  device(plug) {
    // Without the details plug-in the empty object stands in: `memory` becomes 0, and the three
    // desktop fields stay undefined.
    const { memory = 0, deviceFriendlyName, hardwareId, deviceUniqueIdString } = plugAt(places.deviceDetails) ?? {};
    const known = { frameworkVersion: '', model: '', manufacturer: '', isVirtual: false, uuid: '', serial: '' };
    const { platform, version, ...more } = plug;
    // The order of the spreads decides. The blanks of `known` come first, so a field that the
    // plug-in has replaces its blank: a plug with just `model: 'X'` gives that model and an empty
    // `serial`. `memory` and the desktop fields come last and win over fields of the same name.
    return { platform, version, ...known, ...more, memory, friendlyName: deviceFriendlyName, hardwareId, uniqueId: deviceUniqueIdString };
  },
  screen: (plug) => promised(plug, 'get'),
  connection: (plug) => plug as Plugins['connection'],
  language: (plug) => ({
    preferred: async () => {
      // The answer may be the bare text or an object around it; both end as the text.
      const answer = await asked<string | { readonly value: string }>(plug, 'getPreferredLanguage');
      return typeof answer === 'string' ? answer : answer.value;
    },
  }),
  /** That of Amazon knows nothing but the id, and is the only one with callbacks. */
  tracking(plug) {
    // `getStatus` marks the full plug-in. Without it, `mayAsk` and `hasQuestion` answer false
    // before touching a method that isn't there, and `getStatus` gives undefined.
    const isWhole = 'getStatus' in plug;
    return {
      async getInfo() {
        const info = isWhole ? await plug['getInfo']() : await asked<Pairs>(plug, 'getInfo');
        // The id has another name on each system. `||` also passes over an empty text, so `{ idfa:
        // '', aaid: 'a1' }` gives 'a1'.
        return { limitAdTracking: info.limitAdTracking, id: info.idfa || info.aaid || info.advertisingId || info.id };
      },
      mayAsk: async () => isWhole && plug['idfaRequestEnabled'](),
      hasQuestion: async () => isWhole && plug['idfaDialogAvailable'](),
      ask: async () => plug['showIdfaDialog'](),
      getStatus: async () => (isWhole ? plug['getStatus']() : undefined),
    };
  },
  /** A store must be opened first. It may call a missing key a failure. */
  secureStorage(plug) {
    let opening: Promise<Plug> | undefined;
    // The promise itself is kept, not its result, so calls that arrive while the store is still
    // opening share one `create`.
    const store = () => (opening ??= asked<Plug>(plug, 'create', globalThis.__native ? '' : 'uwpSecure'));
    return {
      // Just the read is caught: a missing key becomes undefined, while a store that failed to
      // open still rejects here.
      get: async (key) => asked<string>(await store(), 'get', key).catch(() => undefined),
      set: async (key, value) => asked(await store(), 'set', key, value),
      remove: async (key) => asked(await store(), 'remove', key),
    };
  },

  facebook: (plug) => ({
    async setApp(id, clientToken, namespace) {
      // The steps wait for each other, and a failure stops those after it. The client token is
      // skipped where the plug-in has no method for it.
      await asked(plug, 'setApplicationId', id);
      if (plug['setClientToken']) await asked(plug, 'setClientToken', clientToken);
      await asked(plug, 'setApplicationName', namespace);
    },
    // Here the callbacks stand before the options, so the promise is built by hand.
    login: (permissions, options) => new Promise((done, failed) => plug['login'](permissions, done, failed, options)),
    limitedLogin: (permissions) => asked(plug, 'limitedLogin', permissions, ''),
    updateAccessToken: (token, expiresIn) => asked(plug, 'updateAccessTokenString', token, String(expiresIn)),
    ...promised(plug, 'getLoginStatus', 'logout', 'api', 'showDialog'),
  }),
  apple: (plug) => ({
    signIn: (scopes) => asked(plug, 'auth', { scopes }),
    validate: (userID) => asked(plug, 'validCredential', { userID }),
    onRevoked: (call) => plug['setRevokedCb'](call),
  }),
  googlePlayGames: (plug) => ({
    // Code 0 means available; any other counts as not.
    isAvailable: async () => (await plug['isGooglePlayServicesAvailable']()).resultCode === 0,
    isAuthenticated: async () => (await plug['isAuthenticated']()).isAuthenticated,
    signIn: async () => (await plug['signIn']()).isAuthenticated,
    requestServerSideAccess: async (wanted) => plug['requestServerSideAccess'](wanted),
    getCurrentPlayer: async () => plug['getCurrentPlayer'](),
  }),

  attribution: (plug) => ({
    // There is no callback for failure: without an answer this stays pending, and only the time
    // limit in `ask` ends the wait.
    getId: () => new Promise((done) => plug['getAppsFlyerUID'](done)),
    getSdkVersion: () => new Promise<unknown>((done) => plug['getSdkVersion'](done)).then(String),
    setUserId: (guid) => plug['setAppUserId'](guid),
    setStore: (name) => plug['setOutOfStore'](name),
    // Passes on the whole answer, status included, whereas `onAppOpened` hands over just its
    // `data`. Where the plug-in lacks this method, nothing is registered.
    onDeepLink: (call) => plug['registerDeepLink']?.((answer: unknown) => call(read(answer))),
    onAppOpened: (call, failed) => plug['registerOnAppOpenAttribution']((answer: unknown) => call(read(answer).data), failed),
    start: async (options) => read(await asked(plug, 'initSdk', options))?.data,
  }),
  app: (plug) => ({
    open: (address) => plug['open'](address),
    // An event without a text as its `url` is dropped.
    onOpened: (call) => plug['addListener']('appUrlOpen', ({ url }: Pairs) => typeof url === 'string' && call(url)),
  }),
  browser: (plug) => plug as Plugins['browser'],
  clipboard: (plug) => ({
    async read() {
      const { type, value } = await plug['read']();
      // Anything but plain text, such as a picture, reads as empty.
      return type === 'text/plain' ? value : '';
    },
    write: async (text) => plug['write'](text),
  }),

  notifications: (plug) => ({
    ...promised(plug, 'isPermitted', 'schedule', 'cancelAll'),
    /** The tap that has opened the app came before anybody could hear it. */
    onClicked(call) {
      plug['addListener']('click', call);
      // Must follow `addListener`: events delivered earlier would find no listener.
      plug['deliverQueuedEvents']?.();
    },
  }),
  // `initialize` and `showPendingMessage` exist only if the plug-in has them, since spreading
  // undefined adds nothing. Callers can therefore test for them.
  push: (plug) => ({
    register: () => plug['register'](),
    unregister: () => plug['unregister'](),
    requestPermission: () => plug['requestPermission'](),
    onMessage: (call) => plug['addListener']('message', call),
    ...(plug['initialize'] && promised(plug, 'initialize')),
    ...(plug['showPendingMessage'] && { showPendingMessage: () => plug['showPendingMessage']() }),
    async setUser(alias, attributes) {
      // The user is changed before the attributes are set, and `sendNow` comes after both, so that
      // it finds them in place.
      plug['changeUser'](alias);
      for (const [name, value] of Object.entries(attributes)) plug['setCustomUserAttribute'](name, value);
      plug['sendNow']();
    },
  }),
  settings: (plug) => promised(plug, 'open'),
  permissions: (plug) => ({
    check: async (permission) => (await asked<{ readonly hasPermission: boolean }>(plug, 'check', permission)).hasPermission,
  }),
  review: (plug) => ({
    // A getter, so the plug-in is asked anew at each reading.
    get isSupported() {
      return Boolean(plug['isSupported']());
    },
    ...promised(plug, 'rate', 'openStore'),
  }),
  analytics: (plug) => promised(plug, 'logEvent'),
  achievements: (plug) => promised(plug, 'unlock'),
  conversions: (plug) => promised(plug, 'report'),
  galaxyCloud: (plug) => ({ isCloudEnvironment: async () => (await plug['isCloudEnvironment']()).isCloudEnvironment }),
  galaxyBilling: (plug) => plug as Plugins['galaxyBilling'],
  appleStore: (plug) => plug as Plugins['appleStore'],
  /** All but its events is called as it is. */
  ads: (plug) =>
    new Proxy(plug, {
      // `bind` keeps `this` on the plug-in instead of the proxy. A method that is missing reads as
      // undefined. Each reading makes a new function, so don't compare them. This suits methods
      // only: a plain value has no `bind`.
      get: (_, name: string) => (name === 'onEvent' ? hearAds(plug) : plug[name]?.bind(plug)),
    }) as unknown as Plugins['ads'],
  consent: (plug) => ({
    // Resolves to true whatever the plug-in answers; a failure still rejects.
    configure: (options) => asked(plug, 'configure', options).then(() => true),
    ...promised(plug, 'isReady', 'showFirstLayer', 'showSecondLayer', 'getConsents', 'acceptAll', 'denyAll', 'clearUserSession'),
  }),
  ageSignals: (plug) => plug,
};

/**
 * Rewarded ads and interstitials share one set of types: `onAdHidden` and `onInterstitialHidden`
 * both become 'hidden', and `adUnitId` has to tell them apart. Interstitials have no 'rewarded'.
 */
const adEvents: Readonly<Record<string, AdEvent['type']>> = {
  onAdLoaded: 'loaded',
  onAdLoadFailed: 'loadFailed',
  onAdDisplayed: 'displayed',
  onAdDisplayFailed: 'displayFailed',
  onAdReadyForReward: 'rewarded',
  onAdHidden: 'hidden',
  onInterstitialLoaded: 'loaded',
  onInterstitialLoadFailed: 'loadFailed',
  onInterstitialDisplayed: 'displayed',
  onInterstitialDisplayFailed: 'displayFailed',
  onInterstitialHidden: 'hidden',
};
/**
 * Every call adds a listener for each name in the table and none is taken away, so register once.
 */
const hearAds = (plug: Plug) => (call: (event: AdEvent) => void) => {
  for (const [name, type] of Object.entries(adEvents))
    plug['addListener'](name, (ad: Omit<AdEvent, 'type'>) => {
      // `type` comes last and so wins over a field of that name in the event.
      call({ ...ad, type });
    });
};

export const translatedPlugins = (): Partial<Plugins> => translated<Plugins>(translations);
