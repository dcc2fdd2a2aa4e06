import { inWinLine } from '../../machine/kit/detectors.ts';
import { freeSpinIcons } from '../../machine/kit/free-spin-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { backLight, frontLight, freeSpinGame, parasols, scatter } from './free-spin-game.ts';
import { soundingWilds } from './sounding-wilds.ts';

const wild = 1;
const { afterWinLines: fly, ...icons } = freeSpinIcons(parasols, { needs: 3 });

/** Free spins come from three scatters, or from three parasols whose numbers are added up. */
export const m646 = machine(646, {
  icons: { wild, scatter },
  pictures: { 12: 'parasol-red', 13: 'parasol-yellow', 14: 'parasol-blue' },
  anticipators: { 0: { ...anticipatorLayers, path: frontLight, behind: backLight, highlights: [scatter] } },
  features: {
    wilds: soundingWilds(wild, inWinLine(wild)),
    parasols: icons,
    freeSpinGame: freeSpinGame(fly),
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
