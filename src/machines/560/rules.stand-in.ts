import { meterOf } from '../../machine/kit/meter.stand-in.ts';
import { averageBet } from '../../machine/stand-in/average-bet.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { superFreeSpins } from './game-craze.ts';
import { hatchlingsNeeded } from './machine.ts';

const scatter = 1;
const collected = kept('hatchlings', () => ({ bets: [] as readonly number[] }));

export const serverRules: ServerRules = {
  features: {
    gameCraze: {
      // A home full of hatchlings from the lowest bet does not bring spins at the highest.
      always: (spin) => {
        const mine = collected(spin);
        const { state, kind } = spin;
        if (kind === 'spin') mine.bets = [...mine.bets, ...spin.find(scatter).map(() => state.bet)].slice(-hatchlingsNeeded);
        if (kind === 'freeSpin' && state.freeSpins.mode === superFreeSpins) state.bet = averageBet(mine.bets, state.bet);
      },
      tell: (spin) => {
        const { freeSpins, bet } = spin.state;
        const isSuper = freeSpins.total > 0 && freeSpins.mode === superFreeSpins;
        spin.own['gameCraze'] = { active: isSuper && freeSpins.left > 0 };
        if (isSuper) spin.own['averageBet'] = { value: totalBetOf({ ...spin.state, bet: averageBet(collected(spin).bets, bet) }) };
      },
      deals: {
        gameCraze: (spin) => {
          meterOf('hatchlings')(spin).level = hatchlingsNeeded - 1;
          spin.put(scatter, 1);
        },
      },
    },
  },
};
