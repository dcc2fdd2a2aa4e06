import { reelsOf, stubsOf } from '../../machine/stubs.ts';

const gameField = { F_0: reelsOf([[2, 7, 9, 4, 10], [8, 3, 11, 6, 5], [10, 6, 4, 9, 7], [5, 11, 8, 2, 3]]) }; // prettier-ignore
const START_GAME_RESPONSE = { machine: { route: { next: 'spin' }, gameField } };
const SPIN_RESPONSE_NO_WIN = { ...START_GAME_RESPONSE.machine, winInfo: { winAmount: 0 } };
/** Every elephant has eaten, each more than the one before. */
const PUMP_IT_UP_RESPONSE = { persistentState: { pumpItUp: { multipliers: [1, 2, 3, 4, 5] } } };

export default stubsOf(630, {
  startGame: () => ({ response: START_GAME_RESPONSE }),
  spin: () => ({ response: { machine: { ...SPIN_RESPONSE_NO_WIN, ...PUMP_IT_UP_RESPONSE } } }),
});
