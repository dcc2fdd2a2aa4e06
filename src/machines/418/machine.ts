import { inFreeSpin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { winningWilds } from '../../machine/kit/winning-wilds.ts';
import { feature, machine } from '../../machine/machine.ts';
import { money } from '../../machine/steps/money.ts';
import { accumulatedPool, beacon, pool, possibleBonus, repeatWin, scenes } from './beacons.ts';

const [wild, scatter] = [0, 1];

/** A light grows from spin to spin. In free spins, every beacon pays all that has come together in it. */
export const m418 = machine(418, {
  pictures: { [beacon]: 'beacon' },
  // Its beacons speak for themselves.
  winLineOptions: { generalWinCombinationTypes: ['WinLines'] },
  sounds: { free_spins_won: false },
  // The win box tells of each spin alone. What a series has brought, its last popup says.
  panel: { welcome: 'machine_lines_and_feature', total: ({ win }) => win },
  features: {
    singleWins: feature({ play: { beforeReelsStart: () => money.reset } }),
    possibleBonus: possibleBonus([scatter]),
    pool,
    beacons: repeatWin,
    winningWilds: winningWilds({ icons: [wild], when: inFreeSpin }),
    freeSpins: freeSpins({
      counter: 'left',
      startAmount: { node: 'repeat_win', caption: 'machine_repeat_win', of: accumulatedPool },
      retrigger: scenes.additionalSpin,
      passing: ['retrigger'],
    }),
    megaWin: megaWin(),
  },
});

export const m501 = machine(501, m418);
