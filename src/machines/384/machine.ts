import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { notAbove } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { larder } from './larder.ts';
import { placeholder, revealed, stacked, superStack, superStackIcons } from './super-stack.ts';

const scatter = 1;

/** Heaps of one symbol stick to whole reels. In free spins it is always the one that the player has chosen. */
export const m384 = machine(384, {
  pictures: { [placeholder]: '384-lidded-jar' },
  converters: [revealed],
  strips: [stacked],
  aboveResult: notAbove([scatter], (_, { random }) => random.nextInRange(3, 9)),
  features: {
    scatterTwinkles: twinkle({ icons: [scatter], state: 'twink' }),
    superStack,
    larder,
    freeSpins: freeSpins({ chosenIn: 'larder', count: 5, modes: superStackIcons.map((_, mode) => mode), start: false }),
    megaWin: megaWin(),
  },
});
