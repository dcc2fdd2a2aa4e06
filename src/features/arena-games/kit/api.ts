/** What the games have in common that players play with tokens from their spins. Begin with the README. */
export { jackpotPanel } from './jackpots.ts';
export { allMovesSeen, asMove, onBoard, type Pay } from './board.ts';
export { gameMission, gameTiles, gameWidget, missionItemView, type TileGame } from './entrances.ts';
export { boosterPrice, buyBooster } from './booster-price.ts';
export { type CellGrid, cellGrid } from './grid.ts';
export { arenaGame, type ArenaGame, type BoardGame, nextTokenShare, playComparing, showTokens, type Tokens, totalTokens } from './game.ts';
export { inactivePopup, noteParts, winPopup } from './popups.ts';
export { placeLike } from './places.ts';
export { showGameRules } from './rules.ts';
export { type TooltipTimes, tooltipTimes } from './settings.ts';
export {
  arenaVisit,
  duringSeason,
  endOfSeason,
  runOver,
  type Season,
  seasonOf,
  seasonOver,
  tellUnlessGone,
  tellUnlessOver,
} from './season.ts';
export { boardCycle, boosterAmount, jackpotTypes, optionalTokens, timedRewards, TokenAmounts } from './server.ts';
export { putThing } from './things.ts';
export { arenaTips } from './tips.ts';
