import { kept } from '../stand-in/kept.ts';
import type { Rules } from '../stand-in/rules.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import type { Settings } from './repeat-win.ts';
import { orFreeSpins } from './wilds.stand-in.ts';

const chance = 0.025; // for each cell

/** The cells that come in a frame. They get its number when the lines are known. */
const framed = new WeakMap<ServerSpin, readonly string[]>();
const promised = new WeakSet<ServerSpin>();

export function repeatWin({ icon, source, during, values, frame }: Settings): Rules {
  const mine = kept(`repeat win ${icon}`, () => ({ bets: 0 }));
  const runs = ({ state }: ServerSpin) => (during === 'freeSpin' ? state.freeSpins : state.respins).left > 0;
  /** Where an icon lies that only pays on lines. */
  const plainCells = (spin: ServerSpin) => spin.find(...spin.rulebook.paying);
  return {
    always: (spin) => {
      const pool = mine(spin);
      if (spin.kind === during) {
        const chosen = plainCells(spin).filter((_, i) => spin.random.chance(chance) || (i % 5 === 1 && promised.has(spin)));
        if (frame) framed.set(spin, chosen);
        else for (const cell of chosen) spin.set(cell, icon);
        spin.pay(pool.bets * (frame ? chosen : spin.find(icon)).length);
      } else if (spin.kind === 'spin' || !runs(spin)) pool.bets = 0;
      const offered = typeof values === 'function' ? values(spin.state.freeSpins.mode) : values;
      if (!pool.bets && runs(spin)) pool.bets = spin.random.weighted(offered.map((bets) => [bets, 1 / bets]));
    },
    ...(frame && {
      afterWins: (spin) => framed.get(spin)?.forEach((cell) => spin.set(cell, frame + spin.iconAt(cell))),
      deals: { framedIcons: orFreeSpins({ during: [during] }, (spin) => void promised.add(spin)) },
    }),
    tell: (spin) => {
      const amount = Math.round(mine(spin).bets * spin.state.bet);
      if (typeof source === 'number') spin.progressive(source, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: amount });
      else spin.own[source] = source === 'reSpin' ? { repeatWinAmount: amount } : [amount];
    },
  };
}
