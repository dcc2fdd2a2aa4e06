import { both, inFreeSpin, own, type Test } from '../../machine/answer.ts';
import { isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { cover } from '../../machine/kit/stops.ts';
import { mixed } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { int } from '../../runtime/record.ts';
import { lanterns } from './lanterns.ts';

export const scatter = 1;
export const regular: readonly [number, ...number[]] = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
const isFreeSpinNext: Test = ({ next }) => next === 'freeSpin';
const bonusNumber = own('bonusNumber', int);
const onReels = { over: [scatter], by: regular };

/** At weekends the walk through the lanterns goes on undisturbed: its free spins show no more scatters. */
export const m265 = machine(265, {
  strips: [mixed(regular, regular), mixed([scatter], regular, { when: both(isPromotionEnabled, isFreeSpinNext) })],
  stops: [cover({ ...onReels, when: both(isPromotionEnabled, inFreeSpin) })],
  opening: [cover({ ...onReels, when: both(isPromotionEnabled, isFreeSpinNext) })],
  holdsWin: (spin) => spin.was === 'bonus' && bonusNumber(spin) === 1, // the lanterns are paid with the free spins
  features: { weekend: {}, freeSpins: freeSpins({ chosenIn: 'lanterns', count: 5 }), lanterns, megaWin: megaWin() },
});
