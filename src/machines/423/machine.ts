import { celebration } from '../../machine/kit/celebration.ts';
import { freeSpins, timesIn, wonSoFar } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { feature, machine } from '../../machine/machine.ts';
import { par } from '../../runtime/steps.ts';
import { isSuper, modes, multiplierOf, paths, superModes } from './modes.ts';

/** What the player gets without free spins is celebrated at once. */
const encoreWin = feature({
  when: (spin) => spin.was === 'bonus' && spin.freeSpins.total === 0,
  play: { bonus: ({ win }) => win > 0 && celebration(paths.encoreWin, win) },
});

const series = freeSpins({
  count: 8,
  modes,
  multiplier: multiplierOf,
  start: (mode) => (isSuper(mode) ? paths.superStart : 'slot/popups/freespins/start@.object'),
  startTexts: (spin) => (isSuper(spin.freeSpins.mode) ? { ...wonSoFar(spin), txt_multiplier: timesIn(spin) } : {}),
  win: (mode, spin) => (isSuper(spin?.freeSpins.mode ?? mode) ? paths.superWin : paths.regularWin),
});

/** The band comes back: a pick among amplifiers leads to super free spins, whose stage lights up at once. */
export const m423 = machine(423, {
  features: {
    encore: pickBonus({
      name: 'encore',
      prizes: [{ bets: 5 }, { bets: 10 }, { bets: 20 }, ...superModes.map((mode, i) => ({ freeSpins: 8 + 2 * i, mode }))],
    }),
    encoreWin,
    stageLights: feature({ play: { scatterToBeginFreeSpinTriggered: () => par(series.background, series.showCounter) } }),
    freeSpins: series,
    moreScatters: {},
    megaWin: megaWin(),
  },
});
