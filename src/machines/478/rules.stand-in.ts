import { iconsInRow } from '../../machine/kit/held-rows.ts';
import { iconsHeld } from '../../machine/kit/icon-respins.stand-in.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { range } from '../../runtime/numbers.ts';
import { shell } from './coin-grab.ts';
import { shellProgressive } from './fast-cash.ts';

/** What a shell is worth, in bets: at the snail's start, how much more after each spin, and at the end of its way. */
const [atStart, step, atEnd] = [0.5, 0.05, 5];
const [reels, rows] = [5, 3];
const respinsAgain = 3;

const worthOf = keptForBet('shell worth', () => ({ bets: atStart }));
/** A full row lets the respins begin anew, once. */
const round = kept('shell round', () => ({ isSecond: false }));

export const serverRules: ServerRules = {
  features: {
    // Listed after the respins and their jackpots.
    coinGrab: {
      always: (spin) => {
        const { respins } = spin.state;
        const now = round(spin);
        if (spin.kind !== 'respin') return void (now.isSecond = false);
        if (respins.left) return;
        const held = iconsHeld(spin);
        const worth = worthOf(spin);
        spin.pay(worth.bets * held.length);
        const hasFullRow = range(rows).some((row) => iconsInRow(held, row) === reels);
        if (hasFullRow && !now.isSecond && held.length < reels * rows) {
          now.isSecond = true;
          Object.assign(respins, { left: respinsAgain, total: respinsAgain });
          spin.trigger('RESPIN', 'APPLIED_RESPINS', [{ respinCount: respinsAgain }]);
        } else worth.bets = atStart;
      },
      afterWins: (spin) => {
        const worth = worthOf(spin);
        if (spin.kind === 'spin' && !spin.won && !spin.state.respins.left) worth.bets = Math.min(atEnd, worth.bets + step);
      },
      tell: (spin) => {
        const coins = (bets: number, bet: number) => Math.round(bets * bet);
        spin.progressive(shellProgressive, { PROGRESS: 0, PROGRESS_SIZE: 0, PRIZE_POOL: coins(worthOf(spin).bets, spin.state.bet) });
        spin.own['allWins'] = { accumulatedWinAmount: spin.state.series };
        spin.own['shellWorths'] = worthOf.told(spin, ({ bets }, bet) => ({ worth: coins(bets, bet) }));
      },
      deals: {
        shellRow: (spin) => {
          for (const reel of range(reels)) spin.set(`P_${reel}_0`, shell);
          spin.set('P_2_1', shell);
        },
      },
    },
  },
};
