import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { machine } from '../../machine/machine.ts';
import { coronation, coronationGame, idleSpin, retrigger } from './coronation.ts';

/** A castle on the morning of a coronation: first the crowns, then the ball. */
export const m587 = machine(587, {
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  features: {
    idleSpin,
    jackpots: jackpots(),
    coronation,
    respinCounter,
    freeSpins: freeSpins({ count: 5, chosenIn: coronationGame }),
    retrigger,
    megaWin: megaWin(),
  },
});
