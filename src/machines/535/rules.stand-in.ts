import { keyOf } from '../../machine/answer.ts';
import { isPlain, orFreeSpins } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { hourglass, repeatWinId } from './sands.ts';

const chance = 0.03; // for each cell of a free spin
/** The repeat win in bets, by mode. The higher, the rarer. */
const amounts = [
  [0.5, 1, 2, 3],
  [2, 3, 5, 10],
];

/** `waiting` joins `bets` with the next free spin. */
const heap = kept('sands', () => ({ bets: 0, waiting: [] as number[] }));
const draw = ({ random, state }: ServerSpin) =>
  random.weighted(amounts[state.freeSpins.mode]!.map((bets): [number, number] => [bets, 1 / bets]));

export const serverRules: ServerRules = {
  icons: { [hourglass]: 0 },
  features: {
    sands: {
      always: (spin) => {
        const { kind, random, state, deal } = spin;
        const mine = heap(spin);
        if (kind !== 'freeSpin') return;
        mine.bets += sum(mine.waiting);
        mine.waiting = [];
        const plain = spin.cells.filter((cell) => isPlain(spin, cell));
        if (!deal) for (const cell of plain) if (random.chance(chance)) spin.set(cell, hourglass);
        const found = spin.find(hourglass);
        if (found.length === 0) return;
        const coins = Math.round(mine.bets * state.bet) * found.length;
        spin.won += coins;
        spin.own['trackedPositions'] = { hourglass: found.map((cell) => `F_0_${cell}`) };
        spin.trigger('VIEW_REELS', 'COINS', [coins], { targetType: 'VIEW_REELS' });
      },
      // By now it is known whether this spin has won free spins.
      afterWins: (spin) => {
        const mine = heap(spin);
        if (!spin.freeSpinsWon) return;
        const isWithinSeries = spin.state.freeSpins.total > spin.freeSpinsWon; // a gift may bring them, too
        if (isWithinSeries) mine.waiting.push(draw(spin));
        else Object.assign(mine, { bets: draw(spin), waiting: [] });
      },
      tell: (spin) => {
        const { bets, waiting } = heap(spin);
        const { bet, freeSpins } = spin.state;
        if (freeSpins.total === 0) return;
        spin.progressive(repeatWinId, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: Math.round(bets * bet) });
        if (waiting.length > 0) spin.own['delayedPrizePools'] = waiting.map((each) => ({ amount: Math.round(each * bet) }));
      },
      deals: {
        hourglasses: orFreeSpins({ during: ['freeSpin'] }, (spin) => {
          for (const [reel, line] of [
            [3, 0],
            [0, 1],
            [2, 2],
          ] as const)
            spin.set(keyOf({ reel, line }), hourglass);
        }),
      },
    },
  },
};
