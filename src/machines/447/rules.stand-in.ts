import { lobsters as pots } from '../../bonus/games/match-picks/stand-in.ts';
import { fillsMap } from '../../bonus/progress-map/fills-map.stand-in.ts';
import { cells } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { jackpotFor, lobster } from './lobsters.ts';
import { boat, pearl, pot } from './machine.ts';
import { boats } from './stand-in.ts';

const most = Math.max(...Object.keys(jackpotFor).map(Number));

export const serverRules: ServerRules = {
  bonusGames: [boats, pots],
  features: {
    iconCount: {
      icons: { [lobster]: 0.09 },
      always: (spin) => {
        if (!spin.turnsReels) return;
        for (const field of spin.playing) {
          const tier = jackpotFor[Math.min(most, cells({ fields: spin.fields, playing: [field] }, lobster).length)];
          if (tier) winJackpot(spin, tier);
        }
      },
      deals: {
        lobsters: (spin) => {
          for (const cell of ['P_0_0', 'P_1_1', 'P_2_2', 'P_3_1', 'P_4_0']) spin.set(cell, lobster);
        },
        manyLobsters: (spin) => {
          for (const cell of ['P_0_0', 'P_1_1', 'P_2_2', 'P_3_1', 'P_4_0', 'P_2_0', 'P_0_2']) spin.set(cell, lobster);
        },
      },
    },
    catch: {
      deals: {
        voyage: fillsMap('BOATS_MAP'),
        fullCatch: (spin) => {
          meterOfBet('catch')(spin).level = 18;
          spin.grid[1]![0] = spin.grid[3]![2] = pearl;
        },
      },
    },
    boats: { deals: { boats: (spin) => spin.put(boat, 3) } },
    lobsterPots: { deals: { pots: (spin) => spin.put(pot, 3) } },
  },
};
