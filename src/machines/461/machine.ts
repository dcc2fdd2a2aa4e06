import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { closedIcons } from '../../machine/kit/mystery-icons.ts';
import { machine } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { basket, basketsNeeded, moreSpins, nameLines, scatter, stickyBaskets } from './baskets.ts';
import { cake, cakeId, cherry, waitForCake } from './cherries.ts';

const blanket = { reels: 5, rows: 3 } as const;
const napkin = 14;
const paying = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];

/** A picnic. The baskets that bring the free spins stay as wilds, and a second blanket is spread beside the first. */
export const m461 = machine(461, {
  fields: [
    { ...blanket, during: 'always' },
    { ...blanket, during: 'freeSpin' },
  ],
  icons: { wild: 0, scatter, paying },
  pictures: { [cherry]: 'cherry', [basket]: 'basket', [napkin]: 'napkin' },
  anticipation: [{ icons: [basket], needs: basketsNeeded, possibleIconsAmountPerReels: [0, 1, 1, 1, 1], disabledIn: ['freeSpin'] }],
  converters: [nameLines],
  // What is known by a plain wild is silent.
  winLineOptions: { iconIdSoundMapping: Object.fromEntries([basket, ...paying, scatter].map((icon, i) => [icon, i % 3])) },
  sounds: { icon_0: '461/nibble-0', icon_1: '461/nibble-1', icon_2: '461/nibble-2' },
  names: { txt_freeSpinsCount: 'txt_counter' },
  features: {
    surprise: closedIcons({ [napkin]: paying }),
    cake,
    waitForCake,
    baskets: {},
    freeSpins: freeSpins({
      count: 8,
      counter: 'left',
      // What a scatter adds has been seen to fly. Only a finished cake has more to tell.
      retrigger: (_, spin) => (!spin || progressive(spin, cakeId).isJustFinished) && 'slot/popups/freespins/retrigger.object',
    }),
    stickyBaskets,
    moreSpins,
    megaWin: megaWin(),
  },
});
