import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotIndication } from '../../machine/kit/jackpot-indication.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';

const sun = 12;

/** Suns rise over the savanna. Five of them win a jackpot, each further one the next, and all else waits until it is told. */
export const m489 = machine(489, {
  pictures: { [sun]: 'sun' },
  progressives: [0, 1, 2, 3],
  features: {
    jackpotIndication: jackpotIndication(),
    reelsJackpots: reelsJackpots({ mini: 10, minor: 40, major: 150, grand: 1000 }, { icon: sun, isRestFirst: true }),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
  sounds: { welcome: '489/roar' },
});
