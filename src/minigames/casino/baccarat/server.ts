import { int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';

const Game = { gameGuid: text, chipsAmount: int, chipsValue: num, gameState: text };
export type BaccaratRecord = Of<typeof Game>;

const Card = {
  /** "player", or the banker. */
  owner: text,
  /** What it counts, from 0 to 9. */
  value: int,
  /** Which of the 52 it is; any that counts as much where the server doesn't say it. */
  card: maybe(int),
};
export type RoundCard = Of<typeof Card>;

const PlayResult = {
  round: int,
  /** Of the game so far. */
  totalWin: num,
  roundWin: num,
  roundCards: must(list(Card)),
  allWins: list(text),
  /** Those of the player's bets that have won. */
  winBets: list(text),
};
export type BaccaratPlayResult = Of<typeof PlayResult>;

const ofGame = { gameId: must(text) };

export const BaccaratServer = server('stage_data:baccarat_service_path', {
  /** May come again: a game is started once. */
  startGame: post('baccarat/{gameId}/start', ofGame, Game, { isRepeatable: true }),
  /** The player keeps the chips for another time. */
  ignoreGame: post('baccarat/{gameId}/ignore', ofGame, Game, { isRepeatable: true }),
  /** `bets` are places in `USER_SELECTION`. A `round` that has been played is refused. */
  playGame: post('baccarat/{gameId}/play', { ...ofGame, bets: list(int), round: int }, PlayResult),
});
