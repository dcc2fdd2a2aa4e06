import { delayedJackpot } from '../../machine/kit/delayed-jackpot.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { iconRespins } from '../../machine/kit/icon-respins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { machine } from '../../machine/machine.ts';
import { scatter, searchlight } from './searchlight.ts';
import { pairedStrips, twinReels } from './twin-reels.ts';

export const planet = 12;
const tiers = { minor: 20, major: 100, grand: 1000 } as const;

/** Planets that stay climb from jackpot to jackpot. In free spins, pairs of reels are alike. */
export const m472 = machine(472, {
  fields: [
    { reels: 5, rows: 3, during: 'spin' },
    { reels: 5, rows: 4, during: 'freeSpin', lines: 40 },
  ],
  icons: { scatter },
  pictures: { [planet]: 'planet' },
  strips: [pairedStrips],
  features: {
    twinReels,
    searchlight,
    iconRespins: iconRespins({ icon: planet }),
    respinCounter,
    delayedJackpot: delayedJackpot({ needs: { minor: 5, major: 10, grand: 15 } }),
    jackpots: jackpots(tiers, { fallsByLuck: false, key: 'saucerStopover' }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});

export const m497 = machine(497, m472, {
  features: {
    jackpots: jackpots(tiers, {
      fallsByLuck: false,
      key: 'stopoverEclipse',
      scene: (tier) => `slot/popups/jackpotWin/gd${tier}.object`,
    }),
  },
});
