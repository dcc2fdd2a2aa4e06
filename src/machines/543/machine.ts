import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { dice, jackpotPlates } from './dice.ts';

// Great wins are celebrated once the dice have made them great.
const { beforeWinLines: afterWinLines, ...celebrations } = megaWin();

const crown = 19;

/** Dice that land with a win multiply it, and golden ones win a jackpot. Crowns lead to a wheel that doubles the bet, or takes it. */
export const m543 = machine(543, {
  maasServiceName: 'game543',
  pictures: { [crown]: 'crown' },
  features: {
    dice,
    jackpotPlates,
    doubling: externalBonus({ type: 'DiceRoomGamble', icon: crown }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: { ...celebrations, afterWinLines },
  },
});
