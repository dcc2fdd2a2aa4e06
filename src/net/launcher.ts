import type { Fields } from '../runtime/analytics/events.ts';
import type { Provider } from '../runtime/inject.ts';
import type { ISettingsProvider } from '../runtime/settings.ts';
import type { Credentials } from './device.ts';
import type { ConnectablePlatform } from './login/connect.ts';

/** What only those around the game can do: the page that shows it, or the scripts that have started it. */
export interface Launcher {
  /** They hear of each login and new session; of one that has failed without a player. */
  loginCompleted(player?: { readonly userId: string; readonly sessionId: string }): void;
  /** For the crash reports of a phone's host. */
  describePlayer(player: {
    readonly userId: string;
    readonly sessionId: string;
    readonly userLevel: number;
    readonly userTierName: string;
  }): void;
  /** The logins that this edition has. */
  platforms(): readonly ConnectablePlatform[];
  /** Lets the platform ask the player. With its word, and unless `confirm` says no, the game begins anew with that login. */
  connect(platform: ConnectablePlatform, confirm?: (credentials: Credentials) => Promise<boolean>): Promise<void>;
  /** Outlasts the game's own data: the host's storage for the device's account, or that of an installed web app. */
  readonly accountStorage?: ISettingsProvider | undefined;
  /** For credentials, on systems that have such a storage. */
  readonly protectedStorage?: { get(key: string): Promise<string | undefined>; set(key: string, value: string): Promise<void> } | undefined;
  /** Begins anew, and asks the player how they want to log in. */
  logOut(): Promise<void>;
  /** When the player has tapped the icon, in ms since 1970, and by which id the events since then belong together. */
  readonly start?: { readonly at: number; readonly funnelId: string };
  /** What has happened before the game had analytics. Each event is handed over once. */
  takeEvents(): readonly (readonly [name: string, fields: Fields])[];
  /** Tells the advertisers' analytics, which only phones have. */
  logEvent(name: string, fields: Fields): void;
  /** Tells those who have shown the player an advertisement what it has brought. */
  reportConversion(value: string, isSale: boolean): void;
}

export const noLauncher: Launcher = {
  loginCompleted() {},
  describePlayer() {},
  platforms: () => [],
  async connect() {},
  async logOut() {},
  takeEvents: () => [],
  logEvent() {},
  reportConversion() {},
};

export const ILauncher: Provider<Launcher> = { name: 'ILauncher', make: () => noLauncher };
