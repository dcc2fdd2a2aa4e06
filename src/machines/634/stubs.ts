import type { Sent } from '../../machine/answer.ts';
import { reelsOf, stubsOf } from '../../machine/stubs.ts';
import { coin } from './relic.ts';

const betInfo = { bet: 1000 };
const START_GAME_RESPONSE = {
  machine: {
    route: { next: 'spin' },
    betInfo,
    gameField: { F_0: reelsOf([[2, 7, 9, 4, 10], [8, 3, 11, 6, 5], [10, 6, 4, 9, 7]]) }, // prettier-ignore
  },
};

/** Six coins start a coin grab, and no more come. */
const positions = ['P_0_0', 'P_1_2', 'P_2_1', 'P_3_0', 'P_3_2', 'P_4_1'];
const iconValues = positions.map((position, i) => ({ type: 'coinMultiplier', position, value: i + 1 }));
const coins: Sent = {
  ...reelsOf([
    [coin, 8, 7, coin, 3],
    [4, 2, coin, 7, coin],
    [6, coin, 4, coin, 5],
  ]),
  iconValues,
};
const SPIN_RESPONSE = {
  machine: {
    route: { next: 'coinGrab' },
    betInfo,
    gameField: { F_0: coins },
    winInfo: { winAmount: 0 },
    reSpin: { currentReSpinCount: 1, totalReSpinCount: 3 },
    combinations: { payload: { CoinGrabTrigger: { 0: positions } } },
  },
};
const COIN_GRAB_RESPONSE = {
  machine: {
    route: { next: 'spin' },
    betInfo,
    gameField: { F_0: coins },
    winInfo: { winAmount: 21_000 },
    reSpin: { currentReSpinCount: 0, totalReSpinCount: 3 },
  },
};

export default stubsOf(634, {
  startGame: () => ({ response: START_GAME_RESPONSE }),
  spin: () => ({ response: SPIN_RESPONSE }),
  coinGrab: () => ({ response: COIN_GRAB_RESPONSE }),
});
