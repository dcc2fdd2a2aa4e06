import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { feature, machine } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { boxes, boxIcon } from './boxes.ts';

const [jackpotIcon, regular] = [12, [2, 3, 4, 5, 6, 7, 8, 9, 10, 11]];

/** In free spins there are no plates: a jackpot comes as a surprise. */
const hiddenPlates = feature({
  play: {
    freeSpinsBegin: () => play('jackpot', 'hide'),
    freeSpinsRestore: () => set('jackpot', 'hide'),
    freeSpinsEnd: () => play('jackpot', 'show'),
  },
});

/** A mouse that raids three boxes, and two jackpots that are won by cheese on the reels. */
export const m370 = machine(370, {
  fields: [{ reels: 5, rows: 3, neighbours: { allowed: regular } }],
  pictures: { [boxIcon]: 'crate', [jackpotIcon]: 'crowned-cheese' },
  winLineOptions: { wildLinesBlink: true },
  anticipation: [
    { icons: [1], needs: 3 },
    { icons: [boxIcon], needs: 3 },
  ],
  features: {
    reelsJackpots: reelsJackpots(
      { major: 50, grand: 500 },
      { icon: jackpotIcon, resets: { major: 5000, grand: 50_000 }, collectMs: 1800, countsInFreeSpins: false },
    ),
    boxes,
    hiddenPlates,
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
