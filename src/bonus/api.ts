/** Short games that a machine or a reward opens: who asks for one, who plays it, and what it has brought. */

import { event, request, topic } from '../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../runtime/host.ts';
import type { Undo } from '../runtime/life.ts';
import { OwnedList } from '../runtime/observable.ts';
import type { BonusPopups } from './events.ts';
import type { MiniGameRequest } from './server.ts';

export { type BonusFreeSpinsRewardData, type BonusPopupInfo, freeSpinsReward, JackpotPanels, RunningGame } from './events.ts';
export { bonusGameRequest, BonusGameServer, type MiniGameRequest, Play, Preview } from './server.ts';

/** In a machine; in one whose progress was locked; away from machines, as a reward that the player holds. */
export type BonusLaunchMode = 'SLOT_BONUS' | 'SLOT_LOCKED_BONUS' | 'MFE_BONUS';

export interface BonusGameStartData {
  /** The bonus service's id of the game; empty when only the type is known. */
  readonly guid: string;
  /** The machine that it belongs to, or 0. */
  readonly skinId: number;
  /** Empty when only the id is known. */
  readonly type: string;
  readonly launchMode: BonusLaunchMode;
}

/** What a game has brought. Its coins are in the wallet by then; the machine plays the free spins. */
export interface BonusGameOutcome {
  readonly win: number;
  readonly freeSpins: number;
  /** Of those free spins. */
  readonly mode: number;
}

export interface BonusJackpotWin {
  readonly jackpotType: number;
  readonly jackpotWin: number;
  readonly isRegular: boolean;
}

export const BonusGames = topic('BONUS_GAME', {
  /**
   * Plays a game that the player holds, from where they left it, and answers when it is over. Nothing, when they hold none
   * or it could not be played to its end; then they have been told, and the game waits on the server.
   */
  play: request<BonusGameStartData, BonusGameOutcome | undefined>('START_BONUS_GAME'),
  /** Whether the player holds a game of this type that they have not finished. No, while the service is silent. */
  isHeld: request<{ readonly type: string }, boolean>('IS_BONUS_GAME_HELD', true),
  /** The same for those who don't wait for it. */
  start: event<BonusGameStartData>('START_BONUS_GAME'),
  /** The first step of every start, which waits until this is answered. */
  registration: request<BonusGameStartData>('START_BONUS_GAME_REGISTRATION'),
  notStarted: event<BonusGameStartData>('NO_BONUS_GAME_STARTED'),
  started: event<BonusGameStartData>('BONUS_GAME_STARTED'),
  ended: event<BonusGameStartData>('BONUS_GAME_ENDED'),
  serviceUnavailable: event<BonusGameStartData>('BONUS_GAME_SERVICE_UNAVAILABLE'),
  unhandledException: event<Error>('BONUS_GAME_UNHANDLED_EXCEPTION'),
  /** The player has turned a booster down. */
  boosterRejected: event('BOOSTER_EPISODES_2_BONUS_GAME_REJECTED'),
  jackpotWin: event<BonusJackpotWin>('BonusGameJackpotWin'),
});

/** A game on its way: what was asked for, completed by what the service knows. */
export interface RunningBonusGame extends BonusGameStartData {
  /** Of a game that a machine plays by itself; any other is asked for by its id. */
  readonly request?: MiniGameRequest<unknown, unknown>;
  /** The machine in which it is played has a promotion. */
  readonly isPromotion?: boolean;
  /** What the service's list says of it, unread. */
  readonly info: unknown;
  /** Its first picture is there: takes away what covers the screen while it loads. */
  readonly uncover: Undo;
}

/** Plays one game in its host's part of the screen, until the player has seen the end. What was won, the service tells. */
export type BonusGame = (host: Host, game: RunningBonusGame) => PromiseLike<unknown>;

/** The part of a game that is always there: its types, and where the rest is. */
export type BonusGameEntry = {
  /** Compared to the letter. */
  readonly types: readonly string[];
  /** What it shows by `RunningGame.showPopup`. */
  readonly popups?: () => Promise<{ readonly default: BonusPopups }>;
} & (
  | {
      /** The tag of its assets. */
      readonly assets?: string;
      readonly load: () => Promise<{ readonly default: BonusGame }>;
    }
  /** One that is a script of the art engine. */
  | { readonly script: { readonly resourceTag: string; readonly resourcePath: string } }
);

/** The default export of a file `bonus-games.ts`, or a list of them. */
export const bonusGame = (entry: BonusGameEntry): BonusGameEntry => entry;

/**
 * The key of a game with those of its editions: `editions('Sorrelgate', '_mfe')`. "_mfe" is the one that the player holds as
 * a reward, "GlimQuest" that of the machine's quest edition.
 */
export const editions = (key: string, ...endings: readonly string[]): string[] => ['', ...endings].map((ending) => key + ending);

export const ownBonusGames = perSession(() => new OwnedList<BonusGameEntry>());

/** For a game that is there only while its feature runs: `always: [offersBonusGame({ types: ['Gems'], load })]`. */
export const offersBonusGame =
  (entry: BonusGameEntry): Flow =>
  (host) =>
    host.get(ownBonusGames).add(host, entry);

/** The show of a game, with its pictures, for a machine that plays it within its own spins. */
export async function loadBonusGame(host: Host, type: string): Promise<BonusGame> {
  const { loadGame } = await host.wait(import('./registry.ts'));
  return loadGame(host, type);
}
