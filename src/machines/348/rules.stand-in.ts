import { gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { bonusGame, gear, noon } from './clockwork.ts';

const needed = 3;
const betsEach = 1; // for every gear
const share = 0.08; // of each bet is wound up in the clock
const multipliers = [1, 1, 2, 2, 3];

const clock = kept('clock', () => ({ hour: 0, pool: 0, gears: 0 }));

export const serverRules: ServerRules = {
  features: {
    clockwork: {
      icons: { [gear]: 0.026 },
      always: (spin) => {
        const mine = clock(spin);
        if (spin.kind === 'freeSpin') spin.atMostTwo(gear);
        if (spin.kind !== 'spin') return;
        mine.hour %= noon;
        mine.pool += share * totalBetOf(spin.state);
        const gears = spin.gathered(gear, needed);
        if (!gears.length) return;
        spin.mark('MiniGameTrigger', gears);
        spin.give({ bonus: bonusGame });
        mine.gears = gears.length;
        mine.hour = Math.min(mine.hour + gears.length, noon);
        if (mine.hour === noon) spin.finishProgressive(0, noon);
      },
      tell: (spin) => {
        const { hour, pool } = clock(spin);
        spin.progressive(0, { PROGRESS: hour % noon, PROGRESS_SIZE: noon, PRIZE_POOL: Math.floor(pool) });
      },
      deals: {
        gears: (spin) => spin.put(gear, needed),
        noon: (spin) => {
          clock(spin).hour = noon - needed;
          spin.put(gear, needed);
        },
      },
      routes: {
        [gameRoute(bonusGame)]: (spin) => {
          const mine = clock(spin);
          spin.pay(betsEach * mine.gears);
          if (mine.hour < noon) return;
          const [pool, multiplier] = [Math.floor(mine.pool), spin.random.pick(multipliers)!];
          Object.assign(spin.own, { progressivePrizePool: pool, progressiveMultiplier: multiplier });
          spin.won += pool * multiplier;
          Object.assign(mine, { hour: 0, pool: 0 });
        },
      },
    },
  },
};
