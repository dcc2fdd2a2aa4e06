import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { closedIcons } from '../../machine/kit/mystery-icons.ts';
import { machine } from '../../machine/machine.ts';
import { mapTransition, meterChannel } from './shore-map.ts';

const [scatter, otherScatter, wild, pearl] = [1, 0, 2, 16];
const plain = [3, 4, 5, 6, 7, 8, 9, 10, 11, 14];
export const [closedShell, hat] = [12, 13];

/** Pearls fill a meter, and each full one leads the crab a step along the shore. */
export const m427 = machine(427, {
  fields: [{ reels: 6, rows: 4, lines: 80, firstLine: 0 }],
  icons: { wild, scatter },
  scatterIcons: [otherScatter],
  pictures: { [pearl]: 'pearl', [closedShell]: 'closed-shell', [hat]: 'hat' },
  features: {
    mysteries: closedIcons({ [closedShell]: plain, [hat]: plain }),
    pearls: meter({
      name: 'pearls',
      perBet: true,
      icons: [pearl],
      during: ['spin', 'freeSpin'],
      prizes: { 40: { deal: 'nextStop' } },
      reach: flyCopies,
      needsTelling: true,
      channel: meterChannel,
      emptyMs: 100,
    }),
    mapTransition,
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
