import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotPick } from '../../machine/kit/jackpot-pick.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';
import { toBonus } from '../../machine/steps/bonus.ts';
import { lines, showWin } from '../../machine/steps/win-lines.ts';
import { freeSpinsRecovery } from './free-spins-recovery.ts';
import { jackpotAnticipation, jackpotHighlight } from './jackpot-highlight.ts';
import { silkRespins } from './silk-respins.ts';

export const bottle = 12;
const series = freeSpins({ count: 10 });
const pots = jackpots(usualTiers, { fallsByLuck: false, grows: 0.002 });

/** Wilds stay for respins, and three bottles open the genie's treasury. */
export const m564 = machine(564, {
  pictures: { [bottle]: '564-bottle' },
  features: {
    jackpots: pots,
    jackpotAnticipation,
    jackpotPick: jackpotPick({ icon: bottle, picture: '564/bottle' }),
    jackpotHighlight,
    freeSpins: series,
    freeSpinsRecovery: freeSpinsRecovery(series.endPopup),
    silkRespins,
    respinCounter,
    stickyWilds: stickyWilds({ during: ['respin'] }),
    megaWin: megaWin(),
  },
  flow: { STOP_TO_SCATTER: toBonus(showWin, lines.special, pots.updateAsync) },
});
