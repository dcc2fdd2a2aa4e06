import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { flyIconId } from './fly-icons.ts';
import { coinIds, coinsNeeded, names, tiers } from './jackpot-view.ts';
import { poolId } from './prize-pool.ts';

/** In bets: what waits in the pool at first, and what each tip adds. */
const [firstTip, tip] = [2, 0.3];
const mine = kept('tips', () => ({ pool: firstTip, coins: { minor: 0, major: 0, grand: 0 } }));

function collect(spin: ServerSpin): void {
  const { coins } = mine(spin);
  for (const _ of spin.find(flyIconId)) {
    const tier = spin.random.weighted(names.map((tier) => [tier, 1 / tiers[tier] ** 0.5]));
    if (++coins[tier] < coinsNeeded[tier]) continue;
    coins[tier] = 0;
    winJackpot(spin, tier);
  }
}

export const serverRules: ServerRules = {
  features: {
    // Listed after the free spins: by then it is known whether this was the last one.
    spinCounters: {
      icons: { [flyIconId]: 0.025 },
      always: (spin) => {
        const { freeSpins } = spin.state;
        const now = mine(spin);
        if (spin.kind === 'spin') {
          now.pool += tip * spin.find(flyIconId).length;
          if (spin.freeSpinsWon) now.coins = { minor: 0, major: 0, grand: 0 };
        }
        if (spin.kind !== 'freeSpin') return;
        collect(spin);
        if (freeSpins.left) return;
        spin.pay(now.pool);
        now.pool = firstTip;
      },
      tell: (spin) => {
        const { pool, coins } = mine(spin);
        spin.progressive(poolId, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: Math.round(pool * spin.state.bet) });
        for (const tier of names) spin.progressive(coinIds[tier], { PROGRESS: coins[tier], PROGRESS_SIZE: coinsNeeded[tier] });
      },
      deals: {
        tips: ({ grid }) => [0, 2, 4].forEach((reel, line) => (grid[reel]![line] = flyIconId)),
      },
    },
  },
};
