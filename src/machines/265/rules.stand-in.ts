import { gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import { isPromotionOn, weekendPromotion } from '../../machine/stand-in/promotion.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { rangeWithout, sum } from '../../runtime/numbers.ts';
import { name } from './lanterns.ts';
import { regular, scatter } from './machine.ts';

const route = gameRoute(name);
/** Free spins, or with a minus more picks. */
const hidden = [1, 2, 2, 2, 3, 3, 3, 4, 5, -1, -1, -2];
const firstPicks = 3;
const walk = kept(name, () => ({ board: [] as readonly number[], picked: [] as number[] }));

const freeSpinsIn = (values: readonly number[]) => sum(values.filter((value) => value > 0));
const picksIn = (values: readonly number[]) => firstPicks - sum(values.filter((value) => value < 0));

export const serverRules: ServerRules = {
  features: {
    weekend: {
      ...weekendPromotion(),
      // The client shows other icons there, and what players can't see must not win.
      always: (spin) => {
        if (spin.kind === 'freeSpin' && isPromotionOn(spin))
          for (const cell of spin.find(scatter)) spin.set(cell, spin.random.pick(regular));
      },
    },
    lanterns: {
      always: (spin) => {
        if (spin.state.bonus === route && spin.route !== route)
          Object.assign(walk(spin), { board: spin.random.shuffle(hidden), picked: [] });
      },
      tell: (spin) => {
        if (spin.state.bonus !== route || spin.route === route) return;
        const { board, picked } = walk(spin);
        const values = picked.map((lantern) => board[lantern]!);
        Object.assign(spin.own, {
          userChoices: [...picked],
          icons: [...picked],
          values: picked.length ? values : [firstPicks],
          bonusMaxLevel: picksIn(values),
          bonusWinSum: freeSpinsIn(values),
          additionalValues: { IS_BONUS_GAME_RESTORED: picked.length ? 'True' : 'False' },
        });
      },
      routes: {
        [route]: (spin) => {
          const { board, picked } = walk(spin);
          const lantern = spin.pickOf(rangeWithout(board.length, picked));
          picked.push(lantern);
          const values = picked.map((each) => board[each]!);
          const isOver = picked.length === picksIn(values);
          Object.assign(spin.own, {
            bonusNumber: 1,
            userSelection: lantern,
            userChoices: [...picked],
            levelAmount: board[lantern],
            icons: isOver ? board : [board[lantern]],
          });
          if (isOver) spin.give({ freeSpins: freeSpinsIn(values) });
          else spin.state.bonus = route;
        },
      },
    },
  },
};
