import type { WinLine } from '../../machine/answer.ts';
import { keptForBet } from '../../machine/server/kept.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { beacon, poolProgressiveId } from './beacons.ts';

const [first, more] = [1, 0.1]; // bets in a new light, and for each beacon that flies into it
const light = keptForBet('light', () => ({ bets: first }));

export const serverRules: ServerRules = {
  features: {
    pool: {
      icons: { [beacon]: 0.025 },
      always: (spin) => {
        if (spin.kind === 'spin') light(spin).bets += more * spin.find(beacon).length;
      },
      tell: (spin) =>
        spin.progressive(poolProgressiveId, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: Math.round(light(spin).bets * spin.state.bet) }),
    },
    beacons: {
      afterWins: (spin) => {
        if (spin.kind !== 'freeSpin') return;
        const winAmount = Math.round(light(spin).bets * spin.state.bet);
        const wins = spin.find(beacon).map((cell): WinLine => {
          return { combinationType: 'ScatterPay', lineId: 0, iconId: beacon, positions: [cell], winAmount };
        });
        spin.special.push(...wins);
        spin.won += winAmount * wins.length;
        if (spin.state.freeSpins.left === 0) light(spin).bets = first;
      },
      deals: {
        beacons: (spin) => {
          if (spin.kind === 'spin') spin.winFreeSpins(4);
          for (const reel of [4, 0, 2]) spin.grid[reel]![1] = beacon;
        },
      },
    },
  },
};
