import type { Fields } from '../runtime/analytics/events.ts';
import type { Gives } from '../runtime/inject.ts';
import type { SocialPlatform } from './login-modes.ts';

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
  /** The player wants to go on with this login. If it works, the game begins anew and takes their progress along. */
  connect(platform: SocialPlatform): Promise<void>;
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
  async connect() {},
  async logOut() {},
  takeEvents: () => [],
  logEvent() {},
  reportConversion() {},
};

export const ILauncher: Gives<Launcher> = { name: 'ILauncher', make: () => noLauncher };
