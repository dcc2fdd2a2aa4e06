import { BonusGames } from '../../api.ts';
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
    won: (jackpotType, jackpotWin, { event }) => event(BonusGames.jackpotWin, { jackpotType, jackpotWin, isRegular: true }),
  });
