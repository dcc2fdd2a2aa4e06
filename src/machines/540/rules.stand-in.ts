import { superCountdownWheel, superSundialWheel } from '../../bonus/games/wheels/stand-in.ts';
import { activeReels } from '../../machine/kit/reel-selector.stand-in.ts';
import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { averageBet } from '../../machine/stand-in/average-bet.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { coin, coinsNeeded, highestLevel, superFSModeId } from './super-free-spins.ts';

const stars = kept('stars', () => ({ count: 0 }));
const collected = kept('bets of stars', () => ({ bets: [] as readonly number[] }));
const chosen = activeReels(highestLevel + 1);
/** With so many reels less than all, stars are other symbols, and now and then a wild comes: any choice gives back as much. */
const chancesOfWild = [0.14, 0.06, 0.1, 0.1];
const wild = 0;

export const serverRules: ServerRules = {
  bonusGames: [superCountdownWheel, superSundialWheel],
  features: {
    superFreeSpinCoins: {
      icons: { [coin]: 0.012 },
      always: (spin) => {
        const [mine, { state }] = [stars(spin), spin];
        // Stars from the lowest bet do not bring spins at the highest.
        if (spin.kind === 'freeSpin' && state.freeSpins.mode === superFSModeId) state.bet = averageBet(collected(spin).bets, state.bet);
        if (spin.kind !== 'spin') return;
        const { last } = chosen(spin);
        if (last < highestLevel) {
          for (const cell of spin.find(coin)) spin.setAny(cell);
          const free = spin.random.chance(chancesOfWild[last]!) && spin.random.pick(spin.cells.filter((cell) => isPlain(spin, cell)));
          if (free) spin.set(free, wild);
          return;
        }
        const found = spin.find(coin);
        mine.count += found.length;
        collected(spin).bets = [...collected(spin).bets, ...found.map(() => state.bet)].slice(-coinsNeeded);
        if (mine.count < coinsNeeded) return;
        mine.count = 0;
        spin.finishProgressive(0, coinsNeeded);
        spin.give({ deal: 'bonusGame' });
      },
      tell: (spin) => {
        const { state, own } = spin;
        spin.progressive(0, { PROGRESS: stars(spin).count, PROGRESS_SIZE: coinsNeeded });
        if (state.freeSpins.total > 0 && state.freeSpins.mode === superFSModeId)
          own['average'] = { bet: totalBetOf({ ...state, bet: averageBet(collected(spin).bets, state.bet) }) };
      },
      deals: {
        stars: ({ grid }) => [0, 2, 4].forEach((reel) => (grid[reel]![1] = coin)),
        superFreeSpins: (spin) => {
          stars(spin).count = coinsNeeded - 1;
          spin.set('P_0_1', coin);
        },
      },
    },
  },
};
