import { keptForBet } from '../../machine/stand-in/kept.ts';
import { times } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { drawnWin, parcel, parcelsNeeded } from './parcels.ts';

const [parcelsProgressiveId, poolShare] = [1, 0.01];
/** Each bet has a post of its own, or what small ones have gathered would pay at large ones. */
const post = keptForBet('parcels', () => ({ level: 0, pool: 0 }));

function deliver(spin: ServerSpin): void {
  if (spin.kind !== 'spin') return;
  const mine = post(spin);
  const { bet } = spin.state;
  mine.level += spin.find(parcel).length;
  if (mine.level < parcelsNeeded) return void (mine.pool += Math.round(poolShare * bet));
  const numbers = times(3, () => 1 + spin.random.next(9));
  spin.own['numbersDrawing'] = numbers;
  spin.won += drawnWin(numbers, bet) + mine.pool;
  spin.finishProgressive(parcelsProgressiveId, parcelsNeeded);
  Object.assign(mine, { level: 0, pool: 0 });
}

export const serverRules: ServerRules = {
  icons: { [parcel]: 0.03 },
  features: {
    parcels: {
      always: deliver,
      tell: (spin) => {
        const { level, pool } = post(spin);
        spin.progressive(parcelsProgressiveId, { PROGRESS: level, PROGRESS_SIZE: parcelsNeeded, PRIZE_POOL: pool });
        spin.own['posts'] = post.told(spin);
      },
      deals: {
        parcels: ({ grid }) => [0, 2, 4].forEach((reel) => (grid[reel]![reel % 3] = parcel)),
        numbersDrawing: (spin) => {
          post(spin).level = parcelsNeeded - 1;
          spin.grid[1]![1] = parcel;
        },
      },
    },
  },
};
