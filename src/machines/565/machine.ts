import { buy } from '../../machine/kit/buy.ts';
import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { briefAutoSpins } from '../../machine/steps/auto-spins.ts';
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
    flow: briefAutoSpins,
  },
  buy({ name: 'buyFreeSpins', bets: 8, deal: 'freeSpins' }),
);
