import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { areRevealed, extraFreeSpins } from './extra-free-spins.ts';
import { isJaguarInReach, jackpotIcons, jaguar, jaguarAnticipatorId, jaguarsForJackpot, plates } from './jaguars.ts';
import { scatterCome, scatterLanding } from './scatters.ts';
import { spinArt } from './spin-art.ts';

const scatter = 1;
const retriggerScene = 'slot/popups/freespins/retrigger.object';

/** Three lines, and a jackpot for whoever fills one with jaguars. */
export const m531 = machine(531, {
  fields: [{ reels: 5, rows: 3, lines: 3 }],
  panel: { welcome: 'machine_lines_and_feature' },
  anticipation: [
    {
      icons: [jaguar],
      needs: jaguarsForJackpot,
      possibleIconsAmountPerReels: [3, 3, 3, 3, 3],
      when: isJaguarInReach,
      anticipatorId: jaguarAnticipatorId,
      priority: 1,
      additionalMs: 900,
    },
    { icons: [scatter], needs: 2, from: 2, anticipatorId: 0 }, // each further one is worth waiting for, also after the third
  ],
  anticipators: { [jaguarAnticipatorId]: { highlights: [jaguar], dims: true } },
  features: {
    spinArt,
    scatterLanding,
    scatterCome,
    jackpotIcons,
    jaguarJackpots: plates,
    extraFreeSpins,
    freeSpins: freeSpins({ count: 8, retrigger: (_, spin) => (spin && areRevealed(spin) ? false : retriggerScene) }),
    megaWin: megaWin(),
  },
});
