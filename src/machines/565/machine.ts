import { buy } from '../../machine/kit/buy.ts';
import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { lines, showWin } from '../../machine/steps/win-lines.ts';
import { collection, emptied, homework } from './collection.ts';
import { logoGlow } from './logo-glow.ts';

const crystalBall = 14;

/** Pages of homework fly into the spell book. When it is full, free spins begin; who can't wait buys them. */
export const m565 = machine(
  565,
  {
    pictures: {
      [collection.scatterIcons[0]!]: '565-page',
      [collection.emptyScatterIconId]: '565-empty-page',
      [crystalBall]: '565-crystal-ball',
    },
    opening: [emptied],
    features: {
      homework,
      logoGlow,
      freeSpins: freeSpins({ count: 10 }),
      magicWheel: externalBonus({ type: 'HomeworkWheel', icon: crystalBall }),
      megaWin: megaWin(),
    },
    flow: {
      REGULAR_SPIN_TO_IDLE_AUTO_SPIN: [at('beforeWinLines'), showWin, sound.stopSpin, at('afterWinLines'), at('idle')],
      REGULAR_SPIN_TO_IDLE_AUTO_SPIN_NO_WIN: [lines.pause, sound.stopSpin, at('idle')],
    },
  },
  buy({ name: 'buyFreeSpins', bets: 8, deal: 'freeSpins' }),
);
