import { miniGame275 } from '../mini-games.ts';
import { roomsGame } from './rooms.ts';

/** Rooms of a hotel, with luggage that somebody has left. In each the player may open so many pieces. */
export default roomsGame('RoundHotel', (answer, moment) => {
  const told = miniGame275(answer);
  // Servers may leave out the number of a room that is yet to be chosen, and that of the first one.
  const isChosen = moment === 'click' || moment === 'finish';
  return told.roundType === 'SELECTOR'
    ? { room: isChosen ? told.lastSelection : -1, offers: told.icons, left: told.picks, picked: [] }
    : { room: 0, offers: [], left: told.picks, picked: told.userSelections.map((item, i) => ({ item, amount: told.icons[i] ?? 0 })) };
});
