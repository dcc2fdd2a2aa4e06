import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { progressBar } from '../../machine/kit/progress-bar.ts';
import { machine } from '../../machine/machine.ts';

const [seedling, footprints] = [12, 13];

/** A walk through the flowers. Footprints on the reels lead on along a path with games at its side. */
export const m295 = machine(295, {
  pictures: { [seedling]: '295-seedling', [footprints]: '295-footprints' },
  features: {
    path: progressBar({
      name: 'path',
      perBet: true,
      icon: footprints,
      size: 25,
      prize: { deal: 'step' },
      map: 'PATH_MAP',
      segment: 'PROGRESSIVE_FEATURE_295',
    }),
    freeSpins: freeSpins({ count: 8 }),
    flowers: machineGame({ name: 'flowers', type: 'LadybirdMeadow', icon: seedling }),
    megaWin: megaWin(),
  },
});
