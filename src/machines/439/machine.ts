import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { machine } from '../../machine/machine.ts';
import { quilt } from './quilt.ts';
import { pins, spool, spools } from './spools.ts';

export const buttons = [3, 5, 8, 15].map((bets) => ({ bets }));

/** A quilt is sewn from patches, column by column. Whoever finishes it looks for a prize in the button tin. */
export const m439 = machine(439, {
  pictures: { [spool]: 'spool' },
  sounds: { FS_progress_icon_sound: '439/thread' },
  features: {
    pins,
    quilt,
    spools,
    freeSpins: freeSpins(),
    buttonTin: pickBonus({ name: 'buttonTin', picture: '439/tin', prizes: buttons, asPrize: true }),
    megaWin: megaWin(),
  },
});
