/** What the games have in common that players play with tokens from their spins. Begin with the README. */
export { onBoard, type Pay } from './board.ts';
export { arenaGame, type ArenaGame, type Tokens, totalTokens } from './game.ts';
export { arenaVisit, duringSeason, type Season, seasonOf } from './season.ts';
export {
  type ArenaJackpotType,
  jackpotTypes,
  type OptionalToken,
  optionalTokens,
  type TimedRewards,
  timedRewards,
  TokenAmounts,
  type WidgetInfo,
} from './server.ts';
