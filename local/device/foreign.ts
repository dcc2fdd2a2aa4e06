/**
 * The plug-ins of an app that somebody else has made: they do the same as ours, but are called in other ways, and answer
 * otherwise. Whoever calls one as it isn't meant gets an error.
 */

import type { Plugins } from '../../src/native/plugins.ts';
import type { Plug } from '../../src/runtime/plugin-places.ts';
import { places } from '../../src/runtime/plugin-places.ts';
import type { Billing, BillingPlugins, PrasBilling, StoreKitListener } from '../../src/store/billing/plugins.ts';

const later = (call: () => void) => void Promise.resolve().then(call);

/** Operations that end with two functions: for what comes, and for what went wrong. */
const byCallbacks = (operations: object): Plug =>
  Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [
      name,
      (...args: unknown[]) => {
        const at = args.findIndex((arg) => typeof arg === 'function');
        const [done, failed] = args.splice(at, 2) as ((answer?: unknown) => void)[];
        if (at < 0 || typeof failed !== 'function') throw new TypeError(`${name} wants two functions at its end.`);
        Promise.resolve(operation(...args)).then(done, failed);
      },
    ]),
  );
/** Operations that hear of events: `addListener(name, call)`. */
const listeners = (events: Readonly<Record<string, (call: (event: any) => void) => unknown>>) => ({
  addListener(name: string, call: (event: unknown) => void) {
    if (!events[name]) throw new Error(`There is no event "${name}".`);
    events[name](call);
    return { remove() {} };
  },
});
const json = (data: unknown) => JSON.stringify({ status: 'success', data });

type Foreign<All> = { readonly [Name in keyof All]?: (own: All[Name]) => Plug };

const device: Foreign<Plugins> = {
  device: ({ memory: _, friendlyName: __, hardwareId: ___, uniqueId: ____, ...record }) => ({ available: true, ...record }),
  screen: byCallbacks,
  connection: (own) => own,
  language: (own) => byCallbacks({ getPreferredLanguage: async () => ({ value: await own.preferred() }) }),
  tracking: (own) => ({
    async getInfo() {
      const { limitAdTracking, id } = await own.getInfo();
      return { limitAdTracking, idfa: '', aaid: id, advertisingId: '' };
    },
    getStatus: own.getStatus,
    idfaRequestEnabled: own.mayAsk,
    idfaDialogAvailable: own.hasQuestion,
    showIdfaDialog: own.ask,
  }),
  secureStorage: (own) =>
    byCallbacks({
      create: (name: string) =>
        byCallbacks({
          async get(key: string) {
            const value = await own.get(key);
            if (value === undefined) throw new Error(`The store "${name}" has no such key.`);
            return value;
          },
          set: own.set,
          remove: own.remove,
        }),
    }),

  facebook: (own) =>
    byCallbacks({
      setApplicationId: (id: string) => own.setApp(id, '', ''),
      setApplicationName() {},
      login: own.login,
      limitedLogin(permissions: readonly string[], nonce: string) {
        if (nonce !== '') throw new TypeError('A limited login wants a nonce.');
        return own.limitedLogin(permissions);
      },
      getLoginStatus: own.getLoginStatus,
      logout: own.logout,
      updateAccessTokenString: own.updateAccessToken,
      api: own.api,
      showDialog: own.showDialog,
    }),
  apple: (own) => ({
    ...byCallbacks({
      auth: ({ scopes }: { readonly scopes: string }) => own.signIn(scopes),
      validCredential: ({ userID }: { readonly userID: string }) => own.validate(userID),
    }),
    setRevokedCb: own.onRevoked,
  }),
  googlePlayGames: (own) => ({
    isGooglePlayServicesAvailable: async () => ({ resultCode: (await own.isAvailable()) ? 0 : 1 }),
    isAuthenticated: async () => ({ isAuthenticated: await own.isAuthenticated() }),
    signIn: async () => ({ isAuthenticated: await own.signIn() }),
    requestServerSideAccess: own.requestServerSideAccess,
    getCurrentPlayer: own.getCurrentPlayer,
  }),

  attribution: (own) => ({
    getAppsFlyerUID: (call: (id: string) => void) => void own.getId().then(call),
    getSdkVersion: (call: (version: string) => void) => void own.getSdkVersion().then(call),
    setAppUserId: own.setUserId,
    setOutOfStore: own.setStore,
    registerDeepLink: (call: (answer: string) => void) => own.onDeepLink((answer) => call(JSON.stringify(answer))),
    registerOnAppOpenAttribution: (call: (answer: string) => void, failed: (error: unknown) => void) =>
      own.onAppOpened((data) => call(json(data)), failed),
    ...byCallbacks({ initSdk: async (options: object) => json(await own.start(options)) }),
  }),
  app: (own) => ({ open: own.open, ...listeners({ appUrlOpen: (call) => own.onOpened((url) => call({ url })) }) }),
  browser: (own) => ({ open: own.open, close: async () => {}, ...listeners({ browserFinished() {} }) }),
  clipboard: (own) => ({ read: async () => ({ type: 'text/plain', value: await own.read() }), write: own.write }),

  notifications(own) {
    let waiting = () => {};
    return {
      ...byCallbacks({ isPermitted: own.isPermitted, schedule: own.schedule, cancelAll: own.cancelAll }),
      ...listeners({ click: (call) => (waiting = () => own.onClicked(call)) }),
      deliverQueuedEvents: () => later(waiting),
    };
  },
  push: ({ register, unregister, requestPermission, onMessage, initialize, showPendingMessage, setUser }) => {
    let alias = '';
    const attributes: Record<string, unknown> = {};
    return {
      register,
      unregister,
      requestPermission,
      showPendingMessage,
      ...(initialize && byCallbacks({ initialize })),
      ...listeners({ message: onMessage }),
      changeUser: (user: string) => void (alias = user),
      setCustomUserAttribute: (name: string, value: unknown) => void (attributes[name] = value),
      sendNow: () => void setUser(alias, attributes),
    };
  },
  settings: byCallbacks,
  permissions: (own) => byCallbacks({ check: async (permission: string) => ({ hasPermission: await own.check(permission) }) }),
  review: (own) => ({ isSupported: () => own.isSupported, ...byCallbacks({ rate: own.rate, openStore: own.openStore }) }),
  analytics: byCallbacks,
  achievements: byCallbacks,
  conversions: byCallbacks,
  galaxyCloud: (own) => ({ isCloudEnvironment: async () => ({ isCloudEnvironment: await own.isCloudEnvironment() }) }),
  galaxyBilling: (own) => own,
  appleStore: (own) => own,
  /** It tells of the reward when the film has gone. */
  ads({ onEvent, ...own }) {
    const names = { loaded: 'onAdLoaded', loadFailed: 'onAdLoadFailed', displayed: 'onAdDisplayed', displayFailed: 'onAdDisplayFailed' };
    const all = { ...names, rewarded: 'onAdReadyForReward', hidden: 'onAdHidden' };
    const ofFilms = Object.entries(all).map(([type, name]) => [
      name,
      (call: (ad: object) => void) =>
        onEvent(({ type: happened, ...ad }) => {
          if (happened === type) setTimeout(() => call(ad), type === 'rewarded' ? 300 : 0);
        }),
    ]);
    const ofOthers = ['Loaded', 'LoadFailed', 'Displayed', 'DisplayFailed', 'Hidden'].map((what) => [`onInterstitial${what}`, () => {}]);
    return { ...own, ...listeners(Object.fromEntries([...ofFilms, ...ofOthers])) };
  },
  consent: byCallbacks,
  ageSignals: (own) => own as Plug,
};

const billing = (own: Billing<any, any>, write: (report: any) => unknown = (report) => report): Plug => ({
  ...byCallbacks({
    connect: own.connect,
    products: own.products,
    finish: own.finish,
    async buy(productId: string, order: unknown) {
      const answer = await own.buy(productId, order);
      if (answer.code !== 'OK') throw answer;
      return write(answer.report);
    },
    purchases: async (type: 'inapp' | 'subs') => (await own.purchases(type)).map(write),
  }),
  ...listeners({ purchase: (call) => own.onPurchase((report) => call(write(report))) }),
});
const pras = (own: PrasBilling): Plug => ({
  ...billing(own),
  configure: own.configure,
  ...byCallbacks({ authenticate: async (...player: [string, string]) => ({ appUserToken: await own.authenticate(...player) }) }),
});

const stores: Foreign<BillingPlugins> = {
  storeKit(own) {
    let observer: StoreKitListener;
    return {
      setObserver: (given: StoreKitListener) => void (observer = given),
      ...byCallbacks({ initialize: () => own.listen(observer), products: own.products, unfinished: own.unfinished }),
      purchase: own.purchase,
      finish: own.finish,
    };
  },
  playBilling: billing,
  galaxyStore: billing,
  amazonStore: (own) => billing(own, ({ userId, ...report }) => ({ amazonUserId: userId, ...report })),
  prasStore: pras,
  newPrasStore: (own) => ({ ...pras(own), isNewSDKAvailable: own.isNewSDKAvailable }),
};

const manners = { ...device, ...stores } as Readonly<Record<string, ((own: any) => Plug) | undefined>>;
export const foreign = (name: string, own: object): object => manners[name]?.(own) ?? own;
export const allForeign = (plugins: object): object =>
  Object.fromEntries(Object.entries(plugins).map(([name, own]) => [name, foreign(name, own)]));

/** Puts plug-ins where such an app has them. */
export function place(plugins: object, scope: object = globalThis): void {
  for (const [name, own] of Object.entries(plugins)) {
    const names = places[name as keyof typeof places]?.split('.') ?? [];
    const last = names.pop();
    const parent = names.reduce<any>((parent, name) => (parent[name] ??= {}), scope);
    if (last) parent[last] = parent[last] ? Object.assign(own, parent[last]) : own; // one may serve two purposes
  }
}

/** What its plug-in `device` leaves to another. */
export const deviceDetails = ({ memory, friendlyName, hardwareId, uniqueId }: Plugins['device']): Plug => ({
  memory,
  deviceFriendlyName: friendlyName,
  hardwareId,
  deviceUniqueIdString: uniqueId,
});
