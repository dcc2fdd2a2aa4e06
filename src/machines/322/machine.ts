import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { fiesta, scatterAnticipator } from './fiesta.ts';

export const [garlandScene, glowScene] = ['slot/anticipators/garland.object', 'slot/anticipators/glow.object'] as const;

/** A street in which a party may break out at any time. */
export const m322 = machine(322, {
  icons: { paying: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11] },
  pictures: { 13: 'hat', 14: 'drum', 16: 'wild-maracas', 17: 'wild-pinata' },
  anticipators: { 0: { ...anticipatorLayers, path: garlandScene, behind: glowScene, highlights: [1] } },
  features: { scatterAnticipator, fiesta, freeSpins: freeSpins({ count: 8 }), megaWin: megaWin() },
});
