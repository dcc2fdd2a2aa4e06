import { additionalFreeSpins, featureJackpotIcon, freeSpinsJackpots } from '../../machine/kit/free-spins-jackpots.ts';
import { freeSpins, timesIn } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { levels, starRound } from './star-round.ts';

/** Swings to and fro at both ends, and crosses the middle at a bound. Point-symmetric, from 0 to 1. */
export const elasticEaseInOut = (part: number): number => {
  const i = 2 * part;
  if (i < 1) return (i * i * Math.sin(9 * i - 8)) / 2;
  const j = i - 2;
  return (j * j * Math.sin(9 * j + 8) + 2) / 2;
};

const wildWithSpins = 14;
const multiplierOf = (level: number) => (levels[level - 1] ?? levels[0]).multiplier;

/** Letters lead to free spins with a multiplier, wilds prolong those, and each seal on the reels counts towards a jackpot. */
export const m364 = machine(364, freeSpinsJackpots({ wild: wildWithSpins }), {
  fields: [{ reels: 5, rows: 3, stopEasing: elasticEaseInOut }],
  icons: { paying: [12, 11, 3, 4, 5, 6, 7, 8, 9, 10] },
  pictures: { [featureJackpotIcon]: 'seal', [wildWithSpins]: 'wild' },
  winLineOptions: { iconIdSoundMapping: { 12: 0, 11: 1 } },
  features: {
    starRound,
    freeSpins: freeSpins({
      chosenIn: 'stars',
      count: additionalFreeSpins,
      modes: levels.map((_, i) => i + 1),
      multiplier: multiplierOf,
      startTexts: (spin) => ({ txt_fsMultiplier: timesIn(spin) }),
    }),
    megaWin: megaWin(),
  },
});
