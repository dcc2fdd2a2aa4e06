import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotIndication } from '../../machine/kit/jackpot-indication.ts';
import { medals } from '../../machine/kit/medals.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { multipliedWin } from './multiplied-win.ts';
import { podium, rounds } from './podium.ts';

const star = 12;

/** Scatters lead onto a podium, where the player chooses how high the free spins multiply. */
export const m429 = machine(429, {
  fields: [{ reels: 5, rows: 3, firstLine: 0 }],
  icons: { wild: 2, scatter: 1 },
  lines: 'ways',
  pictures: { [star]: 'star' },
  panel: { welcome: 'machine_ways_to_win', payTableBet: 'dynamicPaytableBet' },
  features: {
    jackpotIndication: jackpotIndication(),
    reelsJackpots: reelsJackpots({ mini: 10, minor: 40, major: 200, grand: 1500 }, { icon: star }),
    podium,
    multipliedWin,
    freeSpins: freeSpins({
      chosenIn: 'podium',
      count: 3,
      modes: rounds.map((_, mode) => mode),
      multiplier: (mode) => rounds[mode]?.multiplier ?? 1,
      win: false,
    }),
    pool: {},
    medals: medals({ wins: { bronze: 2, silver: 6, gold: 15 }, restMs: 1000 }),
    megaWin: megaWin(),
  },
});
