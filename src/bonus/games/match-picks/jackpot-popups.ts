import type { BonusPopups } from '../../events.ts';
import { bonusEndPopup } from '../../popups/popups.ts';
import { jackpotPopupId, jackpotPopupPath, jackpotPopupTag, jackpots } from './jackpot-names.ts';

/** One for each jackpot, above a still picture of the board. */
export default Object.fromEntries(
  jackpots.map((_, jackpot) => {
    const popup = bonusEndPopup(jackpotPopupPath(jackpot), { assets: jackpotPopupTag, showing: 'snapshotWithFadeBack' });
    popup.example = { totalWin: '1,250,000' };
    return [jackpotPopupId(jackpot), popup.with({ back: false })];
  }),
) satisfies BonusPopups;
