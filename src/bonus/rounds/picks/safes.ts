import { restore40 } from '../mini-games.ts';
import { roomsGame } from './rooms.ts';

/** Rooms of a vault, full of lockers. Each forgives so many alarms. */
export default roomsGame('RoundSafes', (answer) => {
  const { bonusRoom: room, chooseRoundHistory, pickHistory, failsCount } = restore40(answer);
  return {
    room,
    offers: chooseRoundHistory.icons,
    left: failsCount - pickHistory.filter(({ isWin }) => !isWin).length,
    picked: pickHistory.map(({ selection: item, levelAmount: amount }) => ({ item, amount })),
  };
});
