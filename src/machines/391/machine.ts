import { cells } from '../../machine/answer.ts';
import { throwCoins } from '../../machine/kit/flying-icons.ts';
import { freeSpins, timesIn } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { feature, machine } from '../../machine/machine.ts';
import { jackpotMultiplier } from './bet-range-multiplier.ts';

const [jackpotIcon, flyIcon] = [12, 13];
/** By the mode of the free spins, which the number of scatters decides. */
const goldMultipliers = [2, 3, 5] as const;

const flyCoins = feature({
  model: (spin) => cells(spin, flyIcon),
  play: { afterReelsStop: (found) => found.length > 0 && throwCoins(found, () => 'jackpot_minor') },
  takes: [flyIcon],
});

/** Tokens roll into the smallest jackpot. What mirror balls win of all three depends on the range of the bet. */
export const m391 = machine(391, {
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  pictures: { [jackpotIcon]: '391-mirror-ball', [flyIcon]: '391-token' },
  anticipation: [
    { icons: [1], needs: 3 },
    { icons: [jackpotIcon], needs: 5 },
  ],
  features: {
    tokens: flyCoins,
    mirrorBalls: reelsJackpots(
      { minor: 20, major: 100, grand: 1000 },
      { icon: jackpotIcon, multiplier: jackpotMultiplier, fedBy: { icon: flyIcon, bets: 0.1 }, countMs: 900 },
    ),
    freeSpins: freeSpins({
      modes: goldMultipliers.map((_, mode) => mode),
      modeByScatters: true,
      multiplier: (mode) => goldMultipliers[mode] ?? 1,
      startTexts: (spin) => ({ txt_times: timesIn(spin), fs_gold_icon: { state: 'win' } }),
    }),
    megaWin: megaWin(),
  },
});
