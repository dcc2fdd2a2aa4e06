import type { ITextCommunicator } from '../runtime/device-services.ts';
import type { Intent } from './api.ts';
import type { Market } from './editions.ts';

declare global {
  /** What the scripts that run before the game have found out for it. */
  var app_vars: AppVars;
  /** The same about the login. */
  var flash_vars: FlashVars;
}

/** The numbers are saved on devices. */
export enum LoginType {
  NOT_CHOSEN,
  GUEST,
  FACEBOOK,
  APPLE = 13,
  GOOGLE = 14,
}

/** What is fixed when the app is built. */
export interface Environment {
  readonly market: Market;
  readonly marketId: number;
  /** The version of the app, as the store has it. */
  readonly marketVersion: string;
  /** The app's page in the store. */
  readonly marketUrl: string;
  /** The version of the game that came with the app. */
  readonly clientVersion: string;
  /** The language of players for whose own we have no texts. */
  readonly language: string;
  /** The name of the file that says which languages are open for whom. */
  readonly languagesConfig: string;
  readonly branchHash: string;
  readonly release: boolean;
  /** The host of the web site of production. Only pages need it. */
  readonly linkProd?: string;
  /** Where the servers have their files: those of production, and those on which a release is tried last. */
  readonly linkCdnProd: string;
  readonly linkCdnPreprod: string;
  /** The system: a version of the game that doesn't know the market yet plays as the usual one there. */
  readonly platform?: string;
  /** The height of the screens for which the app brings its pictures. Without one the device decides. */
  readonly resolution?: number;
}

/** A version of the game that can be started. */
export interface Client {
  readonly version: string;
  /** Where its files are. */
  readonly location: string;
}

/** Where a stage has the files of a version. */
export const clientLocation = (root: string, version: string): string => `${root}qp_fb_en_client/clients/Glimmerbay/${version}`;

interface AppVars {
  /** The `Environment`, as JSON. */
  earlyPreloaderEnv?: string;
  /** ms since 1970: from here on the player waits. */
  application_start_timestamp?: number;
  /** A developer wants to read the whole log. */
  logs?: boolean;
  /** The same, as some launch pages say it: any value counts. */
  is_developer?: unknown;
  mrbd_client_type?: string;

  client?: Client;
  /** Versions that the device keeps beside it. They go once this one has shown its first screen: until then it may turn out broken. */
  otherClients?: readonly string[];
  /** How the first script has chosen that version, as JSON, and what went wrong with it. Whoever tells analytics takes them away. */
  analyticsData?: string | null;
  dynamicClientErrors?: string | null;
  /** A newer version, which the game fetches for the next start. */
  clientVersionToLoad?: string;
  /** The app itself is so old that the player must get a new one from the store. */
  forceUpdateRequired?: boolean;

  /** The link or notification that has started the app. */
  intentParams?: Intent;
  /** The link that has come last. */
  deeplinksUrl?: string;
  /** A notification has called the player to this machine. */
  pushToMachine?: string;
  collectEventStream?: string;
  /** What the app reported before the game was there to hear it. */
  earlyEvents?: { readonly name: string; readonly params?: unknown }[];
  /** Analytics that the game sends, by name. */
  esdata?: Record<string, object[]>;
  client_runtime_guid?: string;
  funnel_id?: string;

  config_url?: string;
  /** A developer's branch, which has a configuration of its own. */
  branchHash?: string | null;
  download_webm?: unknown;
  language?: string;
  /** The player was switched to their own language without having asked for it. */
  languageForced?: boolean;
  buildLanguage?: string;
  preferredLanguages?: readonly string[];
  supportedLanguages?: readonly object[];
  supportedLanguagesIso?: readonly string[];

  mobile_platform?: string;
  mobile_market?: Market;
  containerVersion?: string;
  targetMarket?: number;
  applicationMembership?: number;
  is_mobile?: boolean;
  is_pwa?: boolean;
  is_low_performance?: boolean;
  /** Megabytes. */
  ram_size?: number;
  ios_device_type?: 'IPAD' | 'IPHONE';
  deviceInfo?: object;
  platform?: number;
  device?: string;
  os?: string;
  /** Minutes, as `Date` counts them: negative east of Greenwich. */
  tz?: number;
  carrier?: object;
  device_pixel_ratio?: number;
  textCommunicator?: ITextCommunicator;

  /** The device's own id: a guest is known by it. */
  guid?: string;
  /** Another one that an iPhone's app has found beside it. */
  iosMismatchedGuid?: string;
  udid?: string;
  ouid?: string;
  serial_number?: string;
  android_id?: string;
  hardwareId?: string;
  id_for_vendor?: string;
  id_for_advertiser?: string;
  mac_address?: string;
  /** What the player has answered to the system's question about tracking: 1 asked, 2 yes, 4 no, 8 not allowed to answer. */
  idfa_system_popup_value?: number;
  idfaRequestEnabledByPercentage?: boolean;
  idfaRequestEnabledByPercentageBeforeLogin?: boolean;
  appsFlyerUID?: string;
  appsFlyerSdk?: string;

  mobile_login_type?: string;
  chosenSocialPlatformForDotcom?: number;
  isStandaloneAfterFacebookFailed?: boolean;
  apple_sign_in_available?: boolean;
  apple_sign_in_use_authcode?: boolean;
  user_sn_id?: string | undefined;
  user_email?: string | undefined;
  identity_token?: string | undefined;
  auth_code?: string | undefined;
  google_auth_code?: string;
  social_sn_id?: string;
  social_picture_url?: string | undefined;
  social_name?: string | undefined;
  social_first_name?: string | undefined;
  social_last_name?: string | undefined;
  social_access_token?: string | undefined;
  social_auth_token?: string | undefined;

  /** From the page of the social network around the game. */
  signed_request?: string;
  /** From our own site: of its account, or of one from before it had accounts. */
  hsid_access_token?: string;
  email?: string;
  gbid_token?: string;
  /** There friends take part in the game. */
  isSapEnabled?: boolean;
  /** The page stands inside the portal MSN. */
  isMsn?: boolean;

  isUserMigrationRegistrationEnabled?: boolean;

  /** Sets of pictures, by the height of their screens: those that came with the app, and the one that suits the device. */
  embeddedResolutions?: readonly number[];
  embedded_assets_group?: number;
  client_assets_group?: number;
  /** The folder of a package of that last set, if it came with the app. */
  assetsPathResolver?(id: string, version: string, language: string): string | null;
  mobileAssetsVersion?: string;
  assets_server_path?: string;
  /** With `{0}` in the place of a package's id. */
  client_assets_server?: string;
  new_client_assets_server?: string;
}

interface FlashVars {
  /** The edition together with the login, as the server numbers them. */
  client_type_id?: number;
  login_type?: LoginType;
  user_access_token?: string | undefined;
  user_auth_token?: string | undefined;
  web_server_path?: string;
}
