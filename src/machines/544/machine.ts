import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { swap } from '../../machine/kit/stops.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { hunt } from './badges.ts';
import { charmsOf, featureModes } from './modes.ts';
import { selectionScreen } from './selection-screen.ts';

const multipliers = featureModes.flatMap(({ freeSpinsMultiplier }) => freeSpinsMultiplier);

/** The player chooses a charm, which decides on the free spins. Black cats go hunting at any time. */
export const m544 = machine(544, {
  maasServiceName: 'game544',
  icons: { paying: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11] },
  pictures: Object.fromEntries(featureModes.map(({ charm, picture }) => [charm, `544-${picture}-charm`])),
  stops: [swap(charmsOf)],
  opening: [swap(charmsOf)],
  strips: [swapped(charmsOf)],
  features: {
    selectionScreen,
    hunt,
    freeSpins: freeSpins({ count: 0, seriesMultipliers: multipliers }),
    megaWin: megaWin(),
  },
});
