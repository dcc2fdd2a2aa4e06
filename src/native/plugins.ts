import { Category, logger } from '../runtime/log.ts';
import { answered } from '../runtime/too-long.ts';

const log = logger('Plugins', Category.THIRD_PARTY);

/**
 * Services of the phone or the desktop that the app offers to the scripts. Each of them can be missing: in another
 * store, on an older device, in a build without it. Whoever uses one goes on without it.
 */
export interface Plugins {
  readonly device: Device;
  readonly screen: { get(): Promise<{ readonly densityBucket: string }> };
  readonly connection: { readonly type: string };
  readonly language: { preferred(): Promise<string> };
  /** The advertising id, and the system's question whether the player may be followed by it. */
  readonly tracking: {
    getInfo(): Promise<{ readonly limitAdTracking: boolean; readonly id?: string }>;
    /** Whether this version of the system has the question at all. */
    mayAsk(): Promise<boolean>;
    /** Whether the player has yet to answer it. */
    hasQuestion(): Promise<boolean>;
    ask(): Promise<void>;
    getStatus(): Promise<TrackingStatus>;
  };
  /** Texts that survive when the app is deleted. */
  readonly secureStorage: {
    get(key: string): Promise<string | undefined>;
    set(key: string, value: string): Promise<void>;
    remove(key: string): Promise<void>;
  };

  readonly facebook: {
    setApp(id: string, clientToken: string, namespace: string): Promise<void>;
    /** With `reauthorize` the player is asked anew although they are logged in. */
    login(permissions: readonly string[], options?: { readonly auth_type?: 'reauthorize' | 'rerequest' }): Promise<FacebookStatus>;
    /** For players who may not be followed. */
    limitedLogin(permissions: readonly string[]): Promise<FacebookStatus>;
    getLoginStatus(): Promise<FacebookStatus | null>;
    updateAccessToken(token: string, expiresIn: string): Promise<void>;
    logout(): Promise<void>;
    /** Asks the network's servers: `api('me/friends', 'GET', { fields: 'name' })`. */
    api(path: string, method: 'GET' | 'POST', params: Pairs): Promise<unknown>;
    /** A window of the network's own, such as `{ method: 'apprequests' }`, in which the player writes to people they know. */
    showDialog(options: Pairs): Promise<unknown>;
  };
  readonly apple: {
    signIn(scopes: string): Promise<AppleAnswer>;
    /** Fails with the code -4 when the player has revoked it. */
    validate(userId: string): Promise<void>;
    onRevoked(call: () => void): void;
  };
  readonly googlePlayGames: {
    isAvailable(): Promise<boolean>;
    isAuthenticated(): Promise<boolean>;
    signIn(): Promise<boolean>;
    requestServerSideAccess(wanted: {
      readonly forceRefreshToken: boolean;
      readonly scopes: readonly string[];
    }): Promise<{ readonly authCode: string; readonly grantedScopes: readonly string[] }>;
    getCurrentPlayer(): Promise<{ readonly playerId: string; readonly displayName: string }>;
  };

  /** Tells which advertisement has brought the player. */
  readonly attribution: {
    getId(): Promise<string>;
    getSdkVersion(): Promise<string>;
    setUserId(guid: string): void;
    setStore(name: string): void;
    onDeepLink(call: (answer: AttributedLink) => void): void;
    onAppOpened(call: (data: Pairs) => void, failed: (error: unknown) => void): void;
    start(options: object): Promise<Pairs | undefined>;
  };
  readonly app: {
    /** Hands an address to the system. One of our own comes back as a link that opens the app. */
    open(address: string): void;
    onOpened(call: (link: string) => void): void;
  };
  readonly browser: { open(address: string): void };
  readonly clipboard: { read(): Promise<string>; write(text: string): Promise<void> };

  readonly notifications: {
    isPermitted(): Promise<boolean>;
    schedule(notifications: readonly LocalNotification[], options: { readonly skipPermission: boolean }): Promise<void>;
    cancelAll(): Promise<void>;
    /** Also tells of the one that has started the app. */
    onClicked(call: (notification: LocalNotification) => void): void;
  };
  readonly push: {
    /** On iOS. */
    register(): void;
    unregister(): void;
    /** On Android. */
    requestPermission(): void;
    onMessage(call: (message: { readonly __silent?: boolean; readonly couponToken?: unknown }) => void): void;
    /** Connects to the campaigns by the application's key, and tells how they and the system know this device. */
    initialize?(sdkKey: string): Promise<{ readonly supplierToken: string; readonly deviceToken: string }>;
    /** Shows what a campaign has sent before the player could read it. */
    showPendingMessage?(): void;
    setUser(alias: string, attributes: Pairs): Promise<void>;
  };
  readonly settings: { open(page: string): Promise<void> };
  readonly permissions: { check(permission: string): Promise<boolean> };
  readonly review: { readonly isSupported: boolean; rate(): Promise<void>; openStore(): Promise<void> };
  readonly analytics: { logEvent(name: string, params: object): Promise<void> };
  /** The phone's own game service. */
  readonly achievements: { unlock(id: string): Promise<void> };
  readonly conversions: { report(value: string, isSale: boolean): Promise<void> };
  readonly galaxyCloud: { isCloudEnvironment(): Promise<boolean> };
  readonly galaxyBilling: { setOperationMode(mode: 0 | 1): void };
  readonly appleStore: { initialize(): void };
  readonly ads: Ads;
  readonly consent: Consent;
  /** How old the system takes the player for. */
  readonly ageSignals: object;

  /** The program around the desktop edition's page. */
  readonly shell: {
    readonly applicationId: string;
    /** Brings into the page's storage what the program keeps for it. */
    synchronizeStorage(): Promise<void>;
    keepScreenOn(isOn: boolean): void;
  };
  /** A desktop has no apps that take addresses, and sends texts like this. */
  readonly sharing: {
    canSend(way: 'sms' | 'email' | 'whatsApp'): Promise<boolean>;
    isWhatsAppSupported(): Promise<boolean>;
    sendSms(text: string): void;
    sendEmail(title: string, body: string): void;
    sendWhatsApp(text: string): void;
  };
}

interface Device {
  readonly platform: string;
  readonly version: string;
  readonly frameworkVersion: string;
  readonly model: string;
  readonly manufacturer: string;
  readonly isVirtual: boolean;
  readonly uuid: string;
  readonly serial: string;
  /** Megabytes; from the App Store bytes. */
  readonly memory: number;
  /** On iOS: the web addresses that open the app, such as "applinks:links.glimmerbay.example". */
  readonly associatedDomains?: readonly string[];
  /** Only a desktop has these. */
  readonly friendlyName?: string;
  readonly hardwareId?: string;
  readonly uniqueId?: string;
}
export type Pairs = Readonly<Record<string, unknown>>;
export enum TrackingStatus {
  NOT_DETERMINED,
  RESTRICTED,
  DENIED,
  AUTHORIZED,
}
export interface FacebookStatus {
  readonly status: string;
  readonly authResponse?: {
    readonly userID: string;
    readonly accessToken?: string;
    /** Seconds. */
    readonly expiresIn?: string;
    /** After a limited login. */
    readonly authToken?: string;
    readonly name?: string;
    readonly first_name?: string;
    readonly last_name?: string;
    readonly picture?: { readonly data: { readonly url: string } };
  };
}
export interface AppleAnswer {
  readonly userIdentifier?: string;
  readonly email?: string;
  readonly identityToken?: string;
  readonly authCode?: string;
  readonly givenName?: string;
  readonly familyName?: string;
}
export interface AttributedLink {
  readonly status: string;
  readonly data?: Readonly<Record<string, string>>;
}
export interface LocalNotification {
  readonly id: number;
  readonly title: string;
  readonly text: string;
  readonly messageType: string;
  readonly trigger: { readonly at: unknown };
}

/** What has become of an advertisement. */
export interface AdEvent {
  readonly type: 'loaded' | 'loadFailed' | 'displayed' | 'displayFailed' | 'rewarded' | 'hidden';
  readonly adUnitId: string;
  readonly networkName: string;
  readonly revenue: number;
  readonly placement: string;
  readonly creativeId: string;
  readonly errorCode?: number;
}
export interface Ads {
  onEvent(call: (event: AdEvent) => void): void;
  isInitialized(): boolean;
  initialize(sdkKey: string, done: () => void): void;
  isRewardedAdReady(adUnit: string): boolean;
  loadRewardedAd(adUnit: string): void;
  showRewardedAd(adUnit: string, placement?: string, customData?: string): void;
  setRewardedAdExtraParameter(adUnit: string, key: string, value: string): void;
  isInterstitialReady(adUnit: string): boolean;
  loadInterstitial(adUnit: string): void;
  showInterstitial(adUnit: string, placement?: string, customData?: string): void;
  hasUserConsent(): boolean;
  setHasUserConsent(has: boolean): void;
  isDoNotSell(): boolean;
  setDoNotSell(isOn: boolean): void;
  isTablet(): boolean;
  setUserId(id: string): void;
  setMuted(isMuted: boolean): void;
  setVerboseLogging(isOn: boolean): void;
  setCreativeDebuggerEnabled(isOn: boolean): void;
  setTestDeviceAdvertisingIds(ids: readonly string[]): void;
  showMediationDebugger(): void;
  addSegment(key: number, values: readonly number[]): void;
  trackEvent(event: string, parameters?: object): void;
}

interface Choice {
  readonly userInteraction: string;
  readonly controllerId: string;
  readonly consents: readonly object[];
}
export interface Consent {
  configure(options: object): Promise<boolean>;
  isReady(): Promise<{ readonly shouldCollectConsent: boolean }>;
  showFirstLayer(): Promise<Choice>;
  showSecondLayer(): Promise<Choice>;
  getConsents(): Promise<readonly object[]>;
  acceptAll(): Promise<readonly object[]>;
  denyAll(): Promise<readonly object[]>;
  clearUserSession(): Promise<void>;
}

declare global {
  /** The app puts them here before the first script. */
  var plugins: Partial<Plugins> | undefined;
}

/** A plug-in, if this device has it. */
export const plugin = <N extends keyof Plugins>(name: N): Plugins[N] | undefined => globalThis.plugins?.[name];

/** Milliseconds. A service that has nothing to ask the player and says nothing for so long has hung itself up. */
const patience = 10_000;

/** What a plug-in says by itself, without a dialog; nothing if it is missing. Fails when it does, or when it stays silent. */
export async function ask<N extends keyof Plugins, T>(name: N, question: (plug: Plugins[N]) => T | Promise<T>): Promise<T | undefined> {
  const plug = plugin(name);
  return plug && answered(Promise.resolve(question(plug)), `the plug-in ${name}`, patience);
}

/** The same for all that the player can do without: a plug-in that fails counts as missing. */
export const tryToAsk: typeof ask = (name, question) =>
  ask(name, question).catch((error: unknown) => void log.error(`The plug-in ${name} has failed`, error));
