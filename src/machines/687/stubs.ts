import { reelsOf, stubsOf } from '../../machine/stubs.ts';
import { sum } from '../../runtime/numbers.ts';
import { clayPizza, goldenPizza, ironPizza, scatter } from './machine.ts';

const betInfo = { bet: 1000 };
const pizzas = [clayPizza, ironPizza, goldenPizza];
const kitchen = reelsOf([
  [scatter, 7, 9, 4, 10],
  [8, 3, scatter, 6, 5],
  [10, 6, 4, 9, scatter],
]);
/** Both ovens have a pizza of each level, one below the other. */
const oven = reelsOf([
  [clayPizza, 3, 4],
  [5, ironPizza, 6],
  [7, 8, goldenPizza],
]);
const gameField = { F_0: kitchen, F_1: oven, F_2: oven };
const standing = [1, 2].flatMap((gameFieldIndex) =>
  pizzas.map((_, level) => ({ location: { gameFieldIndex, reelIndex: level, lineIndex: level }, level })),
);
const prizes = standing.map(({ location: { gameFieldIndex, reelIndex, lineIndex }, level }) => ({
  type: 'coinMultiplier',
  position: `F_${gameFieldIndex}_P_${reelIndex}_${lineIndex}`,
  value: 2 * level + 1,
}));

const COIN_GRAB_RESTORE = {
  machine: {
    route: { next: 'reSpin' },
    betInfo,
    gameField,
    reSpin: { currentReSpinCount: 1, totalReSpinCount: 6 },
    frames: { standing },
  },
};
const COIN_GRAB_START = {
  machine: {
    route: { next: 'reSpin' },
    betInfo,
    gameField: { F_0: kitchen },
    winInfo: { winAmount: 0 },
    reSpin: { currentReSpinCount: 1, totalReSpinCount: 1 },
  },
};
const COIN_GRAB_END = {
  machine: {
    route: { next: 'spin' },
    betInfo,
    gameField: { F_1: oven, F_2: oven },
    iconValues: prizes,
    winInfo: { winAmount: betInfo.bet * sum(prizes.map(({ value }) => value)) },
    reSpin: { currentReSpinCount: 0, totalReSpinCount: 1 },
    frames: { standing },
  },
};

export default stubsOf(
  687,
  {
    startGame: () => ({ response: COIN_GRAB_RESTORE }),
    spin: () => ({ response: COIN_GRAB_START }),
    reSpin: () => ({ response: COIN_GRAB_END }),
  },
  'wagedBets',
);
