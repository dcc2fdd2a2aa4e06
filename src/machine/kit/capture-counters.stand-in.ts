import { kept } from '../stand-in/kept.ts';
import type { Deal, Rules } from '../stand-in/rules.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import type { Settings } from './capture-counters.ts';

const worth = 0.25; // of a captured icon, in bets
const payChance = 1 / 15;

export function captureCounters({ icons, firstId }: Settings): Rules {
  const mine = kept('capture counters', () => ({ coins: icons.map(() => 0) }));
  const promised = new WeakSet<ServerSpin>();
  const lay: Deal = ({ grid }) => icons.forEach((icon, i) => (grid.at(-1 - (i % grid.length))![0] = icon));
  return {
    icons: Object.fromEntries(icons.map((icon) => [icon, 0.01])),
    always: (spin) => {
      if (spin.kind === 'bonus') return;
      const { coins } = mine(spin);
      icons.forEach((icon, i) => {
        const { length } = spin.find(icon);
        if (length && coins[i] && (promised.has(spin) || spin.random.chance(payChance))) {
          spin.won += coins[i];
          spin.finishProgressive(firstId + i, coins[i]);
          coins[i] = 0;
        }
        coins[i]! += Math.round(length * worth * spin.state.bet);
      });
    },
    tell: (spin) =>
      mine(spin).coins.forEach((coins, i) => spin.progressive(firstId + i, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: coins })),
    deals: { capture: lay, capturePays: (spin) => void (promised.add(spin), lay(spin)) },
  };
}
