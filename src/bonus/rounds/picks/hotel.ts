import { miniGame275 } from '../mini-games.ts';
import { roomsGame } from './rooms.ts';

/** Rooms of a hotel, with luggage that somebody has left. In each the player may open so many pieces. */
export default roomsGame('RoundHotel', (answer) => {
  const told = miniGame275(answer);
  return told.roundType === 'SELECTOR'
    ? { room: told.lastSelection, offers: told.icons, left: told.picks, picked: [] }
    : { room: 0, offers: [], left: told.picks, picked: told.userSelections.map((item, i) => ({ item, amount: told.icons[i] ?? 0 })) };
});
