import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { jackpotWins } from './jackpot-wins.ts';

const paws = { mini: 12, minor: 13, major: 14, grand: 15 } as const;
const scatter = 1;

/** Paws with coloured pads land on the ice, and three of a colour win its jackpot. */
export const m483 = machine(483, {
  pictures: picturesByKind(paws, (tier) => `paw-${tier}`),
  anticipation: [scatter, ...Object.values(paws)].map((icon) => ({ icons: [icon], needs: 3 })),
  features: {
    jackpotWins,
    jackpotIcons: jackpots(usualTiers, { fallsByLuck: false, tierIcons: paws }),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
