import { boardVoices, jackpotPopupId, jackpots } from './jackpot-names.ts';
import { matchBoard } from './match-board.ts';

/** Mini, minor, major or grand: the first with three wins. */
export const jackpotMatchPick = (assets: string, count: 16 | 19) =>
  matchBoard({
    scenes: [`${assets}/scene@.object`],
    count,
    features: jackpots,
    popupId: jackpotPopupId,
    voices: count === 19 ? boardVoices : 0,
  });
