import type { Test } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';

export const tumblingScene = 'slot/anticipators/scene.object';
export const cupScene = 'slot/popups/cup/scene.object';
export const cupHolder = 'holder_cup';

const scatter = 1;
/** The spin that wins them must not betray it. */
const inSeries: Test = ({ was, next }) => was === 'freeSpin' || (was === 'start' && next === 'freeSpin');

/** Dice tumble down the reels on which a third scatter may still land, and in free spins a cup is shaken beside them. */
export const m539 = machine(539, {
  anticipation: [{ icons: [scatter], needs: 3, anticipatorId: 0, possibleIconsAmountPerReels: [1, 1, 1, 1, 1] }],
  anticipators: {
    0: { ...anticipatorLayers, path: tumblingScene, frameNodeId: 'highLight_anticipator_0', highlights: [scatter] },
  },
  resources: {
    cup: { path: cupScene, trigger: 'ON_START_AND_ON_SPIN', predicate: inSeries, holderId: cupHolder },
  },
  features: { freeSpins: freeSpins({ count: 9 }), megaWin: megaWin() },
});
