import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import type { Slot } from '../../machine/slot.ts';
import { when } from '../../runtime/steps.ts';
import { meteor, meteorParts, meteorRows, withValidIds } from './icon-ids.ts';
import { impacts, winOf } from './impacts.ts';

const { beforeWinLines: greatWin, ...greatWins } = megaWin(undefined, winOf);

export const [frontScene, backScene] = ['slot/anticipators/front.object', 'slot/anticipators/back.object'] as const;

const longMeteor = bigIcon(meteor, meteorRows, { onlyWhole: true });

/** Icons that win burst, and others tumble down. A long meteor that strikes a reel lets all others turn again. */
export const m296 = machine(296, {
  converters: [withValidIds],
  bigIcons: [longMeteor],
  pictures: { [longMeteor.complexIndex]: 'long-meteor' },
  anticipators: { 0: { ...anticipatorLayers, path: frontScene, behind: backScene } },
  features: {
    impacts,
    meteorParts: { takes: meteorParts },
    freeSpins: freeSpins(),
    // A great win is told when nothing falls any more.
    megaWin: { ...greatWins, beforeWinLines: when(({ spin }: Slot) => spin.next !== 'respin', greatWin) },
  },
});
