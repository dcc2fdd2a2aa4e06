import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { randomWilds } from '../../machine/kit/wilds.ts';
import { machine } from '../../machine/machine.ts';
import { shells, wildCount } from './shells.ts';

const exactly = (count: number) => [count, count] as const;

/** Scatters open a choice of shells: free spins into which wilds leap, the fewer the more, or respins that hold them. */
export const m382 = machine(382, {
  features: {
    shells,
    freeSpins: freeSpins({
      chosenIn: 'shells',
      count: 3,
      modes: [1, 2, 3],
      startTexts: wildCount,
      retrigger: 'slot/popups/freespins/retrigger/scene.object',
      retriggerTexts: wildCount,
    }),
    leaps: randomWilds(exactly(0), exactly(1), exactly(2), exactly(3)),
    respins: respinCounter,
    heldWilds: stickyWilds({ during: ['respin'] }),
    megaWin: megaWin(),
  },
});

export const m415 = machine(415, m382);
