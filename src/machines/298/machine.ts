import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { winSoundEnds } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { easeOut } from '../../runtime/steps.ts';
import { visitor } from './visitor.ts';

/** A winter night. The reels come to rest as softly as snow, and everybody has something to do when they win. */
export const m298 = machine(298, {
  fields: [{ reels: 5, rows: 3, stopEasing: easeOut, pace: { spinStopDelay: 240 } }],
  winAnimations: ['anim1', 'anim0'],
  noticesLine: false, // the carol is enough
  winLineOptions: { wildLinesBlink: true, delayBetweenWinLinesMs: 120 },
  sounds: { win_1: '298/bell', win_2: '298/bells', win_3: '298/carol', free_spins_won: '298/carol' },
  features: { freeSpins: freeSpins({ count: 12 }), visitor, winSoundEnds, megaWin: megaWin() },
});
