import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { type Field, machine } from '../../machine/machine.ts';
import { collection } from './collection.ts';
import { caravans, fromBonusToRace, race } from './race.ts';

const field: Field = { reels: 5, rows: 3 };

/** The player backs one of four caravans. Each has a field of its own in the free spins, on which wins take it further. */
export const m407 = machine(407, {
  fields: [{ ...field, during: 'spin' }, ...caravans.map((): Field => ({ ...field, during: 'freeSpin' }))],
  features: {
    collection,
    caravans: pickBonus({ name: 'caravans', open: true, asPrize: true, prizes: caravans.map((mode) => ({ freeSpins: 8, mode })) }),
    race,
    freeSpins: freeSpins({ chosenIn: 'caravans', count: 2, modes: caravans }),
    megaWin: megaWin(),
  },
  flow: { SCATTER_TO_BEGIN_FREE_SPIN: fromBonusToRace },
});
