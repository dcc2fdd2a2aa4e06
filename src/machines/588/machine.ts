import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { waysCounter } from '../../machine/kit/ways-counter.ts';
import { machine } from '../../machine/machine.ts';
import { collect, jar } from './collect.ts';
import { factorOf, reelMultipliers } from './reel-multipliers.ts';

const coin = 12;

/** Chocolate coins move to a board of their own, where full reels pay more. A jar may collect them before. */
export const m588 = machine(588, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3, paysNothing: true },
  ],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  pictures: { [jar]: '588-jar' },
  features: {
    countedWays: waysCounter(),
    jackpots: jackpots(),
    reelMultipliers,
    coinGrab: coinGrab({ icon: coin, field: 1, factor: factorOf }),
    collect,
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
