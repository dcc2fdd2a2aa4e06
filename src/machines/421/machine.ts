import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { medals } from '../../machine/kit/medals.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { additionalIndication, fossil, tiers } from './fossils.ts';
import { specialSpin } from './special-spin.ts';

const ids: Readonly<Record<string, number>> = { mini: 0, major: 1, grand: 2 };

/** Reels full of fossils win jackpots, and now and then the ground shakes until only the good symbols are left. */
export const m421 = machine(421, {
  icons: { paying: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11] },
  features: {
    additionalIndication,
    jackpots: jackpots(tiers, {
      ids,
      scene: (tier) => `slot/popups/jackPotWin/jackpot${ids[tier]}.object`,
      icons: [fossil],
      fallsByLuck: false,
    }),
    specialSpin,
    medals: medals({ wins: { bronze: 2, silver: 6, gold: 15 }, restMs: 1000 }),
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});

export const m500 = machine(500, m421);
