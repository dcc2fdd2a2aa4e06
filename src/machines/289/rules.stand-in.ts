import { gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { bonusGame, emerald, roadLength } from './emerald-road.ts';

const needed = 3;
const betsEach = 2; // for every emerald of the bonus
const share = 0.12; // of each bet goes into the treasure

const road = kept('road', () => ({ emeralds: 0, pool: 0, found: 0 }));

export const serverRules: ServerRules = {
  features: {
    emeraldRoad: {
      icons: { [emerald]: 0.026 },
      always: (spin) => {
        const mine = road(spin);
        if (spin.kind === 'freeSpin') spin.atMostTwo(emerald);
        if (spin.kind !== 'spin') return;
        mine.pool += share * totalBetOf(spin.state);
        const scatters = spin.state.bonus ? needed : 0; // they have won a trail
        const emeralds = spin.gathered(emerald, needed);
        if (emeralds.length && !scatters) {
          spin.mark('MiniGameTrigger', emeralds);
          spin.give({ bonus: bonusGame });
          mine.found = emeralds.length;
        }
        mine.emeralds = Math.min((mine.emeralds % roadLength) + (scatters || emeralds.length), roadLength);
        if (mine.emeralds < roadLength) return;
        spin.finishProgressive(0, roadLength);
        spin.won += Math.floor(mine.pool);
        mine.pool = 0;
      },
      tell: (spin) => {
        const { emeralds, pool } = road(spin);
        const state = { currentProgress: emeralds % roadLength, progressiveSize: roadLength, coinsPrizePool: Math.floor(pool) };
        spin.own['progressiveStates'] = [state];
      },
      deals: {
        emeralds: (spin) => spin.put(emerald, needed),
        treasure: (spin) => {
          road(spin).emeralds = roadLength - needed;
          spin.put(emerald, needed);
        },
      },
      routes: { [gameRoute(bonusGame)]: (spin) => spin.pay(betsEach * road(spin).found) },
    },
  },
};
