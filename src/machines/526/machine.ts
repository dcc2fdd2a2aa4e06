import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';
import { locked } from '../../machine/steps/panel.ts';
import { wait } from '../../runtime/steps.ts';
import { boutique } from './boutique.ts';
import { hatBoxes, modes, vipWilds } from './vip.ts';

const delayBetweenFastSpins = 120;

/** A boutique with a room for VIPs, in which every wild that stays has a multiplier. */
export const m526 = machine(526, {
  transitions: { stopToRegularSpin: { play: locked(wait(delayBetweenFastSpins)) } },
  features: {
    stickyWilds: stickyWilds(),
    hatBoxes, // beneath them
    vipWilds,
    freeSpins: freeSpins({ count: 8, modes: Object.values(modes), modeByScatters: true }),
    boutique,
    megaWin: megaWin(),
  },
});
