import { cells } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { precog } from '../../machine/kit/precog.ts';
import { machine } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { toBonus } from '../../machine/steps/bonus.ts';
import { reels } from '../../machine/steps/reels.ts';
import { lines, showWin } from '../../machine/steps/win-lines.ts';

const scatter = 1;
export const needs = 3;
/** The free spins behind them. */
export const twigs = [6, 8, 10, 12, 15] as const;

/** More scatters than the game needs pay many times as much. Nothing else wakes the koala, however much the lines pay. */
const prediction = precog({ bets: Infinity, detectors: [(spin) => cells(spin, scatter).length > needs] });

/** Scatters lead up a eucalyptus, where free spins hang behind the leaves. A koala wakes up when it is to be a great win. */
export const m608 = machine(608, {
  features: {
    koala: { ...prediction, beforeReelsStop: [] }, // only scatters are announced
    treetop: pickBonus({ name: 'treetop', asPrize: true, prizes: twigs.map((count) => ({ freeSpins: count })) }),
    freeSpins: freeSpins({ count: 5, needs, chosenIn: 'treetop', pays: [1, 8, 40] }),
    megaWin: megaWin(),
  },
  flow: {
    MAKE_REQUEST_TO_STOP_SCATTER: [at('beforeReelsStop'), prediction.show, reels.stop, at('afterReelsStop')],
    STOP_TO_SCATTER: toBonus(showWin, lines.special),
  },
});
