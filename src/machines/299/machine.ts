import { freeSpins, lastWin } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { longWild } from './long-wild.ts';

const [scatter, barn] = [1, 12];
export const dustScene = 'slot/anticipators/dust.object';
/** Behind the symbols everybody sees what is being waited for. */
export const [sunScene, barnScene] = ['slot/anticipators/sun.object', 'slot/anticipators/barn.object'] as const;

const waitFor = (icon: number, behind: string) => ({ ...anticipatorLayers, path: dustScene, behind, highlights: [icon] });

/** A day on the farm: the tractor drives over whole reels, and three barn doors open the harvest. */
export const m299 = machine(299, {
  anticipation: [
    { icons: [scatter], needs: 3 },
    { icons: [barn], needs: 3, anticipatorId: 1 },
  ],
  anticipators: { 0: waitFor(scatter, sunScene), 1: waitFor(barn, barnScene) },
  sounds: { welcome: '299/rooster' },
  features: {
    lastWin,
    tractor: longWild,
    freeSpins: freeSpins({ count: 8 }),
    harvest: pickRound({
      name: 'harvest',
      icon: barn,
      values: [1, 1, 1, 2, 2, 3, 4, 6, 20, 0, 0, 0],
      closed: '299/crate',
      won: '299/pumpkins',
      lost: '299/mouse',
    }),
    megaWin: megaWin(),
  },
});
