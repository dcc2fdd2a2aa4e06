import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicUnderWins } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { iconIndexes, jackpotScene, randomFeature, tiers } from './random-feature.ts';

/** Messages in bottles are washed ashore. In some of them is a jackpot. */
export const m390 = machine(390, {
  panel: { welcome: 'machine_lines_and_feature' },
  pictures: Object.fromEntries(iconIndexes.map((icon) => [icon, '390-bottle'])),
  features: {
    randomFeature,
    jackpots: jackpots(tiers, { scene: () => jackpotScene, fallsByLuck: false, grows: 0.003 }),
    musicUnderWins,
    freeSpins: freeSpins(),
    megaWin: megaWin(),
  },
});
