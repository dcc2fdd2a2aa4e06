/** What each edition tells servers and partners of itself. `src/native/editions.ts` has what the start needs. */

import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { IAppSettingsProvider } from '../runtime/settings.ts';
import { ClientType, isHomeScreenAppOnIOS } from './client-types.ts';
import type { Device } from './device.ts';
import type { SocialPlatform } from './login-modes.ts';

export interface PlatformDeviceInfo {
  readonly containerType: 'APP' | 'WEB' | 'PWA' | 'FB_CANVAS';
  readonly serverPlatformType: string;
  readonly serverPlatformName: string;
  readonly marketType: string;
  readonly userServicePlatformType: string;
  readonly paymentMethod: string;
  /** By which partner services know the edition. */
  readonly platformId: number;
}

const row = (
  ...[containerType, serverPlatformType, serverPlatformName, marketType, userServicePlatformType, paymentMethod, platformId]: [
    PlatformDeviceInfo['containerType'],
    string,
    string,
    string,
    string,
    string,
    number,
  ]
): PlatformDeviceInfo => ({
  containerType,
  serverPlatformType,
  serverPlatformName,
  marketType,
  userServicePlatformType,
  paymentMethod,
  platformId,
});

/** Our own site sells through Pras. */
const descriptors: Readonly<Record<string, PlatformDeviceInfo>> = {
  amazon: row('APP', 'ANDROID_AMAZON', 'Amazon', 'amazon', 'android', 'AMAZON_APP_STORE', 4),
  galaxy: row('APP', 'ANDROID_GALAXY', 'Galaxy', 'samsung', 'android', 'GALAXY_STORE', 5),
  googleplay: row('APP', 'ANDROID_GOOGLE', 'Google', 'googleplay', 'android', 'GOOGLE_PLAY', 3),
  pras: row('APP', 'APPLAND', 'Pras', 'pras', 'PRAS', 'APPLAND', 6),
  appstore: row('APP', 'IOS', 'iOS', 'appstore', 'ios', 'APP_STORE', 2),
  microsoftstore: row('APP', 'WINDOWS_10', 'Windows', 'microsoftstore', 'windows-10-uwp', 'MICROSOFT_STORE', 7),
  site: row('WEB', 'STANDALONE_WEB', 'Web', 'pras', 'html5', 'WEB', 1),
  guest: row('WEB', 'STANDALONE_WEB_GUEST', 'Web', 'pras', 'html5', 'WEB', 1),
  pwa: row('PWA', 'STANDALONE_WEB', 'Web', 'pras', 'html5', 'WEB', 1),
  canvas: row('FB_CANVAS', 'FACEBOOK', 'Web', 'facebook', 'html5', 'FACEBOOK', 1),
};

export const platformInfoOf = ({ market = 'guest' }: Pick<Device, 'market'>): PlatformDeviceInfo =>
  descriptors[market] ?? descriptors['guest']!;

export function osOf({ platform, system = {}, facts: { os = '' } }: Pick<Device, 'platform' | 'system' | 'facts'>) {
  const [, name, version] = /^(.*?) ?([\d.]*)$/.exec(String(os)) ?? [];
  const named = { windows: 'Windows', android: system.platform ?? 'Android', ios: system.platform ?? 'iOS', web: system.platform ?? name };
  return { osName: named[platform ?? 'web'] || 'Unknown', osVersion: system.version || version || 'Unknown' };
}

/** What a device adds to requests about accounts. */
export function identificationOf({ platform, ids = {}, facts, footprint }: Device): Record<string, string | number | undefined> {
  if (platform === 'android') return { serialNumber: ids.serialNumber, androidId: ids.androidId };
  const udid = facts['udid'] ?? footprint; // pages have no other id
  return platform === 'windows' ? { udid, idForAdvertiser: ids.idForAdvertiser, packageSpecificToken: ids.hardwareId } : { udid };
}

export const calculateFootprint = ({ platform, facts, footprint }: Device): string =>
  platform === 'windows' ? '' : `Udid=${facts['udid'] ?? footprint}`;

/** A value that the scripts before the game have handed over, or else one that is kept on the device. */
export function platformAppConfig(host: Host, key: string): string {
  const value = (globalThis.app_vars as Record<string, unknown> | undefined)?.[key] ?? host.get(IAppSettingsProvider).get(`custom:${key}`);
  if (value === undefined || value === null) throw new Error(`PlatformAppConfigProvider Platform's ${key} not found`);
  return String(value);
}

interface Resolver {
  readonly types: Readonly<Partial<Record<SocialPlatform, keyof typeof ClientType>>>;
  readonly refusal: (name: SocialPlatform) => string;
}
const unsupported = (edition: string, types: Resolver['types']): Resolver => ({
  types,
  refusal: (name) => `Cannot resolve client type for ${edition} by unsupported social platform ${name}. Check your environment config.`,
});
const undefinedIn = (market: string, types: Resolver['types']): Resolver => ({
  types,
  refusal: (name) => `There is no defined client type for ${market} market and "${name}" social platform.`,
});
const ownSite = (type: keyof typeof ClientType) => unsupported('Dotcom Facebook Web', { FACEBOOK: type, STANDALONE: type });

const resolvers = {
  DotcomEmailWeb: unsupported('Dotcom Email Web', { STANDALONE: 'STANDALONE_WEB_EMAIL' }),
  DotcomFacebookWeb: ownSite('STANDALONE_WEB_FB'),
  PwaAndroidFacebookWeb: ownSite('PWA_ANDROID_FB'),
  PwaIosFacebookWeb: ownSite('PWA_IOS_FB'),
  WebGuest: unsupported('Web Guest', { GUEST: 'WEB_GUEST' }),
  FacebookWeb: unsupported('Facebook Web', { FACEBOOK: 'FB_WEB' }),
  Galaxy: unsupported('Galaxy', { FACEBOOK: 'ANDROID_GALAXY_FB', STANDALONE: 'ANDROID_GALAXY_STANDALONE' }),
  Pras: unsupported('PRAS', { FACEBOOK: 'PRAS', STANDALONE: 'PRAS_STANDALONE' }),
  Amazon: unsupported('Amazon', { FACEBOOK: 'ANDROID_AMAZON', STANDALONE: 'ANDROID_AMAZON_STANDALONE' }),
  AppStore: unsupported('App Store', { FACEBOOK: 'I_PHONE', STANDALONE: 'I_PHONE_STANDALONE', APPLE_SIGN_IN: 'APPLE_SIGN_IN' }),
  GooglePlay: undefinedIn('googleplay', {
    FACEBOOK: 'ANDROID_GOOGLE',
    STANDALONE: 'ANDROID_GOOGLE_STANDALONE',
    GOOGLE_PLAY_GAMES: 'ANDROID_GOOGLE_GPG',
  }),
  Windows: undefinedIn('microsoft', { FACEBOOK: 'WINDOWS_10', STANDALONE: 'WINDOWS_10_STANDALONE' }),
};

function resolverOf({
  market = 'guest',
  loginMode,
  clientType,
}: Pick<Device, 'market' | 'loginMode' | 'clientType'>): keyof typeof resolvers {
  if (market === 'site') return loginMode.socialPlatform === 'FACEBOOK' ? 'DotcomFacebookWeb' : 'DotcomEmailWeb';
  if (market === 'pwa') return isHomeScreenAppOnIOS(clientType) ? 'PwaIosFacebookWeb' : 'PwaAndroidFacebookWeb';
  const byMarket = {
    canvas: 'FacebookWeb',
    galaxy: 'Galaxy',
    pras: 'Pras',
    amazon: 'Amazon',
    appstore: 'AppStore',
    googleplay: 'GooglePlay',
    microsoftstore: 'Windows',
  } as const;
  return byMarket[market as keyof typeof byMarket] ?? 'WebGuest';
}

/** The edition together with a login, as the server numbers them. Throws for a login that the edition doesn't offer. */
export function clientTypeOf(device: Pick<Device, 'market' | 'loginMode' | 'clientType'>, platform: SocialPlatform): number {
  if (platform === device.loginMode.socialPlatform) return device.clientType;
  const name = resolverOf(device);
  const type = resolvers[name].types[platform];
  if (type) return ClientType[type];
  const refusal = resolvers[name].refusal(platform);
  logger(`${name}ClientTypeResolver`, Category.APPLICATION).error(refusal);
  throw new Error(refusal);
}
