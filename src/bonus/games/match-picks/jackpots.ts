import { matchBoard } from './match-board.ts';

export const jackpots = ['grand', 'major', 'minor', 'mini'] as const;

/** Mini, minor, major or grand: the first with three wins. */
export const jackpotMatchPick = (assets: string, count: 16 | 19) =>
  matchBoard({ scenes: [`${assets}/scene@.object`], count, features: jackpots });
