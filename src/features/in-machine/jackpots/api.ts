/** For games that show jackpots which fill with items that the player finds. */
export { ProgressiveJackpot } from './items/progressive-jackpot.ts';
export { buildProgress, emptyProgress, getProgress, type ProgressiveJackpotModel } from './items/progress.ts';
