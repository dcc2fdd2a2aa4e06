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
  /** The version of the app, as the store has it. */
  readonly marketVersion: string;
  /** The app's page in the store. */
  readonly marketUrl: string;
  /** The version of the game that came with the app. */
  readonly clientVersion: string;
  /** The language of players for whose own we have no texts. */
  readonly language: string;
  readonly release: boolean;
  /** Where the production servers have their files. */
  readonly root: string;
}

/** A version of the game that can be started. */
export interface Client {
  readonly version: string;
  /** Where its files are. */
  readonly location: string;
}

interface AppVars {
  /** The `Environment`, as JSON. */
  earlyPreloaderEnv?: string;
  /** ms since 1970: from here on the player waits. */
  application_start_timestamp?: number;
  logs?: boolean;

  client?: Client;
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
  /** What the host reported before the game was there to hear it. */
  earlyEvents?: { readonly name: string; readonly params?: unknown }[];
  /** Analytics that the game sends, by name. */
  esdata?: Record<string, object[]>;
  client_runtime_guid?: string;
  funnel_id?: string;

  config_url?: string;
  language?: string;
  /** The player was switched to his own language without having asked for it. */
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
  deviceInfo?: object;
  platform?: number;
  device?: string;
  os?: string;
  /** Minutes, as `Date` counts them: negative east of Greenwich. */
  tz?: number;
  carrier?: object;

  /** The device's own id: a guest is known by it. */
  guid?: string;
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
  social_name?: string | undefined;
  social_first_name?: string | undefined;
  social_last_name?: string | undefined;
  social_access_token?: string | undefined;
  social_auth_token?: string | undefined;

  isUserMigrationRegistrationEnabled?: boolean;
}

interface FlashVars {
  /** The edition together with the login, as the server numbers them. */
  client_type_id?: number;
  login_type?: LoginType;
  user_access_token?: string | undefined;
  user_auth_token?: string | undefined;
  web_server_path?: string;
}
