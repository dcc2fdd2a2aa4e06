import { either, generalWins, triggered } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, winAfterJackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicUnderWins } from '../../machine/kit/sounds.ts';
import { roamingWilds, stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { feature, machine } from '../../machine/machine.ts';
import { musicVolume } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';

/** The two kinds of free spins. */
export const [sitting, hopping] = [0, 1];
const wildMultipliers = { 21: 2, 22: 3 } as const;

const [springs, owner] = [{ startSound: 'rabbits_hop', stopSound: 'rabbits_land' }, 'hopping rabbits'];

/** While rabbits hop, the reels cannot be stopped. */
const noStop = feature({
  when: either(({ was, freeSpins }) => was === 'freeSpin' && freeSpins.mode === hopping, triggered('MOVING_ICON')),
  play: {
    beforeReelsStop: () => (m: Slot) => m.controls.lock(owner),
    afterReelsStop: () => (m: Slot) => m.controls.unlock(owner),
  },
});

/** The music gives way to the popups of a series, and is back with its first spin. */
const musicUnderPopups = feature({
  play: {
    freeSpinsBegin: () => musicVolume('low'),
    freeSpinEntered: () => musicVolume('high'),
    freeSpinsEnd: () => musicVolume('low'),
    idleEntered: () => musicVolume('high'),
  },
});

/** In free spins, wild rabbits sit where they land and multiply, or hop about. */
export const m392 = machine(392, winAfterJackpots, {
  pictures: { 21: 'signed-wild', 22: 'crowned-wild' },
  winLineOptions: {
    generalWinCombinationTypes: [...generalWins, 'FreeSpinTrigger', 'FreeSpinReTrigger', 'MiniGameTrigger'],
    triggeringFirst: true,
  },
  features: {
    musicUnderWins,
    musicUnderPopups,
    noStop,
    stickyWilds: stickyWilds({ modes: [sitting], multipliers: wildMultipliers }),
    roamingWilds: roamingWilds({ modes: [hopping], count: 3, ...springs }),
    jackpots: jackpots(),
    freeSpins: freeSpins({ modes: [sitting, hopping], startTexts: ({ freeSpins: { mode } }) => ({ rabbits: { state: `win${mode}` } }) }),
    kinds: {}, // only a sentence on the info page, about the free spins above
    megaWin: megaWin(),
  },
  sounds: { rabbits_hop: 'spin', rabbits_land: 'reel-stop-4' },
});

export const m482 = machine(482, m392);
