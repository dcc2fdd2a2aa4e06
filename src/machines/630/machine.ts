import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { precog } from '../../machine/kit/precog.ts';
import { machine } from '../../machine/machine.ts';
import { anticipatorLayers } from '../../machine/presentation.ts';
import { multipliers } from './multipliers.ts';

export const loadingScene = 'loading/scene@.object';
/** The scatter that lies there begs for another one. */
const giveItToMeIcon = 1;
/** Large beasts stand over the edges of their cells. */
const oversize = { 2: 1.3, 3: 1.3 } as const;

/** Elephants above the reels remember every peanut, and multiply the wins of wilds. */
export const m630 = machine(
  630,
  {
    preloaderPath: loadingScene,
    stubs: () => import('./stubs.ts'),
    fields: [{ reels: 5, rows: 4, lines: 30 }],
    oversize,
    drawOrder: [{ icons: Object.keys(oversize).map(Number), by: 'YandX' }],
    anticipators: {
      0: {
        ...anticipatorLayers,
        path: 'slot/anticipators/reel.object',
        frameNodeId: 'trunk',
        highlights: [giveItToMeIcon],
        highlightState: 'waiting',
        dims: true,
      },
    },
    panel: { continueAutospinsOnScatter: true, hideOnlyOnPortraitMode: true },
    features: {
      jackpots: jackpots(),
      multipliers,
      scatterTwinkle: twinkle({ icons: [giveItToMeIcon] }),
      freeSpins: freeSpins(),
      precog: precog({ bigWinTypes: ['BIG', 'MEGA', 'EPIC'] }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 11, deal: 'freeSpins' }),
);
