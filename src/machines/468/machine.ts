import type { Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { clash, clashMode, heroIsWinner } from './clash.ts';

const folder = 'slot/popups/freespins/win/';
export const ends = {
  regular: `${folder}regular.object`,
  clashWin: `${folder}clashWin.object`,
  clashComplete: `${folder}clashComplete.object`,
};

const clashEnd = (spin: Spin | undefined) => (!spin || heroIsWinner(spin) ? ends.clashWin : ends.clashComplete);

/** Some free spins are quiet. In the others, heroes strike at monsters, and the end tells who has won. */
export const m468 = machine(468, {
  features: {
    monsterClash: clash,
    freeSpins: freeSpins({
      count: 10,
      modes: [0, clashMode],
      win: (mode, spin) => (mode === clashMode ? clashEnd(spin) : ends.regular),
      lose: (mode, spin) => (mode === clashMode ? clashEnd(spin) : 'slot/popups/freespins/nowin.object'),
    }),
    quest: {},
    megaWin: megaWin(),
  },
});
