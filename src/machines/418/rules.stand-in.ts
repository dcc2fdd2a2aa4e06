import type { WinLine } from '../../machine/answer.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { beacon, newLight, poolProgressiveId } from './beacons.ts';

const more = 0.1; // bets for each beacon that flies into it
const light = keptForBet('light', () => ({ bets: newLight }));
const coinsIn = ({ bets }: { bets: number }, bet: number) => Math.round(bets * bet);

export const serverRules: ServerRules = {
  features: {
    pool: {
      icons: { [beacon]: 0.025 },
      always: (spin) => {
        if (spin.kind === 'spin') light(spin).bets += more * spin.find(beacon).length;
      },
      tell: (spin) => {
        spin.progressive(poolProgressiveId, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: coinsIn(light(spin), spin.state.bet) });
        spin.own['lights'] = light.told(spin, coinsIn);
        spin.own['newLight'] = newLight;
      },
    },
    beacons: {
      afterWins: (spin) => {
        if (spin.kind !== 'freeSpin') return;
        const winAmount = coinsIn(light(spin), spin.state.bet);
        const wins = spin.find(beacon).map((cell): WinLine => {
          return { combinationType: 'ScatterPay', lineId: 0, iconId: beacon, positions: [cell], winAmount };
        });
        spin.special.push(...wins);
        spin.won += winAmount * wins.length;
        if (spin.state.freeSpins.left === 0) light(spin).bets = newLight;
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
