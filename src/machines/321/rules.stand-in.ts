import { gameRoute } from '../../machine/answer.ts';
import { entranceRules } from '../../machine/kit/bonus.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { rangeWithout, sum } from '../../runtime/numbers.ts';
import { icon, name, persons } from './boxes.ts';
import { hyacinth, m321, tulip } from './machine.ts';

const chance = { spin: 0.14, freeSpin: 0.4 };

/** Whole reels of flowers, if nothing lies there that counts by itself. */
function grow({ grid, random, rulebook }: ServerSpin): void {
  for (const reel of random.shuffle([...grid.keys()]).slice(0, random.nextInRange(1, 3)))
    if (grid[reel]!.every((icon) => rulebook.paying.includes(icon))) grid[reel]!.fill(random.chance(0.5) ? tulip : hyacinth);
}

const route = gameRoute(name);
/** In bets. Below 0 somebody sits there, who brings so many picks. */
const contents = [1, 1, 1, 2, 2, 3, 4, 6, -1, -1, -1, -1];
const firstPicks = 5;
const allFound = 20;

const garden = kept('garden', () => ({ board: [] as readonly number[], who: [] as readonly number[], picked: [] as number[] }));
type Garden = ReturnType<typeof garden>;
const isPerson = (value: number) => value < 0;
const valuesOf = ({ board, picked }: Garden) => picked.map((box) => board[box]!);
const foundIn = (state: Garden) => valuesOf(state).filter(isPerson).length;
const betsIn = (state: Garden) =>
  sum(valuesOf(state).map((value) => Math.max(0, value))) + (foundIn(state) === persons.length ? allFound : 0);

function pick(spin: ServerSpin): void {
  const state = garden(spin);
  const { board, who, picked } = state;
  const inCoins = (value: number) => (isPerson(value) ? value : value * spin.state.bet);
  const box = spin.pickOf(rangeWithout(board.length, picked));
  picked.push(box);
  const value = board[box]!;
  const isBigWin = foundIn(state) === persons.length;
  const isOver = isBigWin || picked.length === firstPicks + foundIn(state);
  const hidden = [...board.keys()].filter((each) => isPerson(board[each]!) && !picked.includes(each));
  const told = isOver && !isBigWin ? hidden : isPerson(value) ? [box] : [];
  Object.assign(spin.own, {
    userSelection: box,
    userChoices: [...picked],
    levelAmount: inCoins(value),
    amount: betsIn(state) * spin.state.bet,
    icons: isOver ? board.map(inCoins) : [inCoins(value)],
    values: told.map((each) => who[each]),
  });
  if (isOver) spin.pay(betsIn(state));
  else spin.state.bonus = route;
}

const entrance = entranceRules({ name, icon, needs: 3, asPrize: false }, m321);

export const serverRules: ServerRules = {
  features: {
    flowerBoxes: {
      ...entrance,
      always: (spin) => {
        entrance.always?.(spin);
        if (spin.state.bonus !== route || spin.route === route) return;
        const board = spin.random.shuffle(contents);
        let next = 0;
        const order = spin.random.shuffle([...persons.keys()]);
        Object.assign(garden(spin), { board, picked: [], who: board.map((value) => (isPerson(value) ? order[next++]! : -1)) });
      },
      tell: (spin) => {
        if (spin.state.bonus !== route || spin.route === route) return;
        const state = garden(spin);
        Object.assign(spin.own, {
          userChoices: [...state.picked],
          icons: valuesOf(state).map((value) => (isPerson(value) ? value : value * spin.state.bet)),
          values: state.picked.filter((box) => isPerson(state.board[box]!)).map((box) => state.who[box]),
          bonusWinSum: betsIn(state) * spin.state.bet,
        });
      },
      routes: { [route]: pick },
    },
    flowerRows: {
      always: (spin) => {
        const { kind, deal, random } = spin;
        if ((kind === 'spin' || kind === 'freeSpin') && !deal && random.chance(chance[kind])) grow(spin);
      },
      deals: { flowerRows: ({ grid }) => [tulip, hyacinth, tulip].forEach((icon, reel) => grid[reel]!.fill(icon)) },
    },
  },
};
