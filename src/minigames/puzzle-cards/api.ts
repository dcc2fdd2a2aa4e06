import { request, topic } from '../../runtime/bus.ts';

export interface PuzzleCardGameArgs {
  readonly gameType: string;
  /** The server's, of a game that is open. */
  readonly gameId: string;
  /** Needed where the hero's game has yet to begin. */
  readonly heroGameId?: number;
}

/** Cards that hide a picture: what is behind them belongs to the player. Each hero has another puzzle. They answer when the game has closed. */
export const PuzzleCardGame = topic('GB.PuzzleCardGame', {
  /** Opens a game; one that is on the screen closes for it. */
  start: request<PuzzleCardGameArgs>('StartPuzzleCardGame'),
  /** Begins the hero's game on the server, if they have rested. */
  activateAndStart: request<PuzzleCardGameArgs | undefined>('ActivateAndStartPuzzleCardGame'),
  /** Games of that type which the player has left. */
  getIdsToRestore: request<PuzzleCardGameArgs, readonly string[]>('GetPuzzleCardGameIdsToRestore', []),
  /** Goes on with the hero's open game, or begins one. */
  activateWithRestore: request<PuzzleCardGameArgs>('ActivateWithRestorePuzzleGame'),
  /** Goes on with the open game of that id, or else with any of that type. False when there is none. */
  tryRestore: request<PuzzleCardGameArgs, boolean>('TryRestorePuzzleCardGame', false),
});
