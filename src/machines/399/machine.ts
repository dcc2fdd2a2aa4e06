import { inFreeSpin, not, type Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicUnderWins } from '../../machine/kit/sounds.ts';
import { guarded, swapped } from '../../machine/kit/strips.ts';
import { feature, machine } from '../../machine/machine.ts';
import { musicVolume } from '../../machine/screen.ts';
import { moonOn, moons, nightMoon, nightWild, wild } from './moons.ts';

const scatters = [...moons, nightMoon];
const hiLowIcons = [0, 1, 4, 5, 6, 7, 8, 9, 10, 11];
const isNextFree = ({ next }: Spin) => next === 'freeSpin';

/** The music of the series waits until the reels turn. */
const hush = feature({ play: { freeSpinsBegin: () => musicVolume('low') } });

/** A moon that waxes from reel to reel starts the free spins, in which owls spread their wings. */
export const m399 = machine(399, {
  icons: { wild, scatter: moons[0], paying: hiLowIcons },
  wildIcons: [nightWild],
  scatterIcons: scatters,
  pictures: { [moons[0]]: 'crescent', [moons[1]]: 'half-moon', [moons[2]]: 'full-moon', [nightMoon]: 'night-moon', [nightWild]: 'winged' },
  anticipation: [{ icons: scatters, needs: 3 }],
  strips: [
    swapped({ [wild]: nightWild, [moons[0]]: nightMoon }, { when: isNextFree }),
    ...[0, 1, 2, 3, 4].map((reel) => swapped({ [moons[0]]: moonOn(reel) }, { reels: [reel], when: not(isNextFree) })),
  ],
  stripsOnAnswer: [
    guarded(
      { [wild]: [wild], ...Object.fromEntries([13, 19, 14].map((moon) => [moon, scatters])) },
      { into: hiLowIcons, when: not(inFreeSpin) },
    ),
    guarded({ [nightWild]: [nightWild], [nightMoon]: scatters }, { into: hiLowIcons, when: inFreeSpin }),
  ],
  features: { moons: {}, hush, musicUnderWins, freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});
