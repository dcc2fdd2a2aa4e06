import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mysteryChoice, mysteryChoiceRoute } from '../../machine/kit/mystery-choice.ts';
import { superStacks } from '../../machine/kit/super-stacks.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { animals, closingCanopy, resourcePath, stackedIcons } from './canopy.ts';

const [scatter, rows] = [1, 3];
const waiting = (frame: 0 | 1, highlights: readonly number[]) => ({
  ...anticipatorLayers,
  path: 'slot/anticipators/reel.object',
  frameNodeId: `highLight_anticipator_${frame}`,
  highlights,
});

/** Animals sit on top of each other on whole reels. Three scatters open a coconut, and free spins full of one of them. */
export const m555 = machine(555, {
  anticipation: [
    { icons: [scatter], needs: 3, priority: 1 },
    // A whole reel of one animal wins much if the next one brings it, too.
    ...stackedIcons.map((icon, i) => ({
      icons: [icon],
      from: rows,
      needs: rows + 1,
      possibleIconsAmountPerReels: [rows, rows],
      anticipatorId: i + 1,
      additionalMs: 500,
    })),
  ],
  anticipators: { 0: waiting(1, [scatter]), ...Object.fromEntries(stackedIcons.map((icon, i) => [i + 1, waiting(0, [icon])])) },
  winLineOptions: { noWinDelayMs: 500 },
  features: {
    superStacks: superStacks({ icons: stackedIcons, scene: (icon) => resourcePath(String(icon)), holder: 'win_frame_holder_0' }),
    closingCanopy,
    coconuts: mysteryChoice({ title: 'machine_pick_coconut', pictures: ['555/coconut'], series: animals }),
    freeSpins: freeSpins({ count: 5, chosenIn: mysteryChoiceRoute, modes: animals.map(({ mode }) => mode) }),
    megaWin: megaWin(),
  },
});
