import type { Gives } from '../runtime/inject.ts';
import type { SocialPlatform } from './login-modes.ts';

/** What only those around the game can do: the page that shows it, or the scripts that have started it. */
export interface Outside {
  /** They hear of each login and new session; of one that has failed without a player. */
  loginCompleted(player?: { readonly userId: string; readonly sessionId: string }): void;
  /** The player wants to go on with this login. If it works, the game begins anew and takes his progress along. */
  connect(platform: SocialPlatform): Promise<void>;
  /** Begins anew, and asks the player how he wants to log in. */
  logOut(): Promise<void>;
}

const nobody: Outside = { loginCompleted() {}, async connect() {}, async logOut() {} };

export const IOutside: Gives<Outside> = { name: 'IOutside', make: () => nobody };
