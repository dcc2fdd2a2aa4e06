/** For games that show jackpots which fill with items that the player finds. */
export type { AmountUpdate, ItemView, ProgressivePanelView, WinItemPlacement, WonItems } from './items/progressive-jackpot.ts';
export { ProgressiveJackpot } from './items/progressive-jackpot.ts';
export { buildProgress, emptyProgress, getProgress, type JackpotsProgress, type ProgressiveJackpotModel } from './items/progress.ts';
