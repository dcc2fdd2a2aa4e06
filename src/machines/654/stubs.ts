import { reelsOf, stubsOf } from '../../machine/stubs.ts';
import { ladle } from './pots-meter.ts';

const route = { next: 'spin' };
const START_GAME_RESPONSE = {
  machine: {
    route,
    gameField: {
      F_0: reelsOf([
        [2, 7, 9, 4, 10],
        [8, 3, 11, 6, 5],
        [10, 6, 4, 9, 7],
      ]),
    },
  },
};
/** A spoon of magic falls into the cauldron. */
const SPIN_RESPONSE = {
  machine: {
    route,
    gameField: {
      F_0: reelsOf([
        [5, 7, 9, 4, 10],
        [8, 3, ladle, 6, 5],
        [10, 6, 4, 9, 7],
      ]),
    },
    winInfo: { winAmount: 0 },
    persistentState: { potsMeter: { current: 4 } },
  },
};

export default stubsOf(654, {
  startGame: () => ({ response: START_GAME_RESPONSE }),
  spin: () => ({ response: SPIN_RESPONSE }),
});
