import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { engineFor } from './engines.ts';
import { fetching } from './frisbee.ts';
import { trail } from './kennel.ts';

const field = { reels: 5, rows: 3, at: { reel: 0, line: 0 } }; // they take turns in one place
export const puppy = 2;
const tallPuppy = bigIcon(puppy, 3, { onlyWhole: true });

/** A frisbee brings respins, in which puppies jump as high as their reel. Footprints lead to buried bones. */
export const m448 = machine(448, {
  fields: [field, field, field, field],
  plays: [
    ({ kind }, spin) => {
      const engine = spin && engineFor(kind, spin.freeSpins.total > 0);
      return engine === undefined ? undefined : [engine];
    },
  ],
  bigIcons: [tallPuppy],
  pictures: { [tallPuppy.complexIndex]: 'tall-puppy' },
  features: {
    fetching,
    respinCounter,
    trail,
    digging: pickRound({
      name: 'digging',
      asPrize: true,
      values: [1, 1, 2, 2, 3, 4, 6, 10, 0, 0, 0, 0],
      closed: '448/mound',
      won: '448/bone',
      lost: '448/boot',
    }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
