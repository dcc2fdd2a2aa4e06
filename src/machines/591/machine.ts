import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelSelector } from '../../machine/kit/reel-selector.ts';
import { jackpotIcons as jackpotIngots } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { bagsReveal } from './bags-reveal.ts';
import { inactiveIngotCashIcon, ingotCashIcon, jackpotIcons, scatter, withJackpotIngots } from './satchels.ts';

const ingots = jackpotIngots(jackpotIcons, { reels: [0, 1] });

/** Leprechauns have hidden their savings in satchels, on as many reels as the player dares. */
export const m591 = machine(591, {
  icons: { scatter },
  strips: [withJackpotIngots],
  stops: [ingots],
  opening: [ingots],
  marks: { ingots: captions({ icons: [ingotCashIcon, inactiveIngotCashIcon] }) },
  panel: { messages: [0, 1, 2].map((i) => `machine_satchel_message_${i}`), messageMs: 12_000 },
  features: {
    activeReels: reelSelector({ openDelayMs: 300 }),
    bagsReveal, // celebrates the jackpots of its bags, so that the next one leaves them out
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
