import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { precog } from '../../machine/kit/precog.ts';
import { machine } from '../../machine/machine.ts';
import { cloud, jackpotIcons, sky, thunderclouds, winningClouds } from './coin-icons.ts';

/** Storm clouds rise to a higher sky, where lightning strikes all that hold coins. */
export const m518 = machine(518, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 4, paysNothing: true },
  ],
  pictures: { [cloud]: 'coin', ...jackpotIcons },
  marks: { coins: captions({ icons: [cloud] }) },
  panel: { featureBet: () => false },
  features: {
    winningClouds,
    coinGrab: coinGrab({ icon: [cloud, ...Object.keys(jackpotIcons).map(Number)], field: sky, jackpots: usualTiers }),
    thunderclouds,
    precog: precog({ bets: 15 }),
    jackpots: jackpots(usualTiers, { fallsByLuck: false, key: 'rumblingSkies' }),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
