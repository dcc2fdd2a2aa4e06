import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { dice, jackpotPlates } from './dice.ts';

// Great wins are celebrated once the dice have made them great.
const { beforeWinLines: afterWinLines, ...celebrations } = megaWin();

/** Dice that land with a win multiply it, and golden ones win a jackpot. */
export const m543 = machine(543, {
  maasServiceName: 'game543',
  features: { dice, jackpotPlates, freeSpins: freeSpins({ count: 8 }), megaWin: { ...celebrations, afterWinLines } },
});
