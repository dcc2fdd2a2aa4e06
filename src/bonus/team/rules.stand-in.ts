/** The server's part of the games that everybody at a room's machines plays together. */

import type { Random } from '../../runtime/random.ts';
import { declareOnce } from '../../stand-in/declare-once.ts';

/** Somebody who has sat at a machine when the game began. */
export interface TeamPlayer {
  readonly userId: string;
  readonly userName: string;
  readonly characterType: number;
  /** Their machine's place in the room. */
  readonly slotId: number;
  /** A real player; the server chooses for the others. */
  readonly isReal: boolean;
  /** They have gone. The others play on, and what is won waits for them. */
  hasLeft?: boolean;
}

/** The state as everybody gets it. */
export interface TeamGameState {
  readonly uid: string;
  /** Counts the steps; the start is 0. */
  roundId: number;
  gameOver: boolean;
  /** A field for each playing user. */
  team: Record<string, unknown>;
}

export interface TeamGameRules<S extends TeamGameState = TeamGameState> {
  begin(uid: string, players: readonly TeamPlayer[], chance: Random): S;
  /** Milliseconds until the next step comes by itself. */
  waits(state: S): number;
  /** The next step. `choices`: what players have chosen since the last one, by their ids. */
  next(state: S, players: readonly TeamPlayer[], choices: Readonly<Record<string, number>>, chance: Random): void;
  /** Whether a choice brings the next step at once. */
  isAwaited?(state: S, userId: string, choice: number): boolean;
  /** What each player has won once the game is over, in bets. */
  winOf(state: S, userId: string): number;
}

const games = new Map<string, TeamGameRules<any>>();
/** At the top of a game's `stand-in.ts`: `teamGame('GlimBoss', rules)`. */
export function teamGame<S extends TeamGameState>(type: string, rules: TeamGameRules<S>): void {
  declareOnce('team game', type);
  games.set(type, rules);
}
export const teamGameOf = (type: string): TeamGameRules<any> | undefined => games.get(type);
export const teamGameTypes = (): readonly string[] => [...games.keys()].sort();
