import { freeSpins, wonSoFar } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { notAbove, swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { iconsInMode, modes, multiplierIcons, multipliers } from './multipliers.ts';

const wild = 0;
const spinsInMode = [12, 10, 8];

/** A mud bath brings free spins, and the deeper it is, the higher the wilds multiply. */
export const m411 = machine(411, {
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  strips: [swapped(({ freeSpins }) => ({ [wild]: iconsInMode(freeSpins.mode).at(-1)! }), { when: ({ next }) => next === 'freeSpin' })],
  aboveResult: notAbove(multiplierIcons, (_, { random }) => random.nextInRange(2, 12)),
  features: {
    mudBath: pickBonus({ name: 'mudBath', asPrize: true, prizes: modes.map((mode, i) => ({ freeSpins: spinsInMode[i]!, mode })) }),
    multipliers,
    freeSpins: freeSpins({
      chosenIn: 'mudBath',
      count: 4,
      modes,
      startTexts: (spin) => ({ ...wonSoFar(spin), multipliers: { state: `mode_${iconsInMode(spin.freeSpins.mode).length}` } }),
    }),
    megaWin: megaWin(),
  },
});
