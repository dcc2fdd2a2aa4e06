import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { winMultiplier } from '../../machine/kit/win-multiplier.ts';
import { machine } from '../../machine/machine.ts';
import { fireDog, superMode } from './character.ts';
import { multiplierReveal, multiplierRevealed, randomMultiplier, randomWilds } from './random-features.ts';
import { pickGame, scatterPick, superMultiplier } from './scatter-pick.ts';

const multiplied = winMultiplier({ of: randomMultiplier, byLuck: false });

/** A crew with one ladder, one dog, and very many doors. */
export const m579 = machine(
  579,
  {
    useConsoleOutput: true,
    sounds: { free_spin: '579/bell' },
    features: {
      fireDog,
      randomWilds,
      scatterPick,
      freeSpins: freeSpins({ count: 5, modes: [0, superMode], chosenIn: pickGame }),
      superMultiplier,
      multiplierReveal,
      randomMultiplier: { ...multiplied, afterWinLines: [multiplied.afterWinLines, multiplierRevealed] },
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 45, deal: 'freeSpins' }),
);
