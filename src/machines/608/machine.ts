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

/** Announces more scatters than the game needs, which pay many times as much. However much the lines pay, the koala sleeps on. */
const prediction = precog({ bets: Infinity, detectors: [(spin) => cells(spin, scatter).length > needs] });

/** Scatters lead up a eucalyptus, where free spins hang behind the leaves. A koala wakes up when there are more than enough of them. */
export const m608 = machine(608, {
  features: {
    koala: { ...prediction, beforeReelsStop: [] }, // shown by the flow below, once the answer leads to the scatters' game
    treetop: pickBonus({ name: 'treetop', asPrize: true, prizes: twigs.map((count) => ({ freeSpins: count })) }),
    freeSpins: freeSpins({ count: 5, needs, chosenIn: 'treetop', pays: [1, 8, 40] }),
    megaWin: megaWin(),
  },
  flow: {
    MAKE_REQUEST_TO_STOP_SCATTER: [at('beforeReelsStop'), prediction.show, reels.stop, at('afterReelsStop')],
    STOP_TO_SCATTER: toBonus(showWin, lines.special),
  },
});
