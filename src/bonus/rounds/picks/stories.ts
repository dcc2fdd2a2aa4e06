/*
 * Puts pick rounds on show at chosen moments, mostly in the middle of play. Boards, picks and
 * offers are written out, so that the taps meet known values.
 */
import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

/**
 * Picks 2, 1, 5 and 7 have found 3, 0, 8 and 4, so one ghost is out. Items 4 and 8 are ghosts too
 * and end the round, while item 10 holds 5 and lets it go on.
 */
const windows = { values: [1, 0, 3, 2, 0, 8, 1, 4, 0, 2, 5, 0, 1, 0, 2], picked: [2, 1, 5, 7] };

export default stories(
  {},
  {
    'a haunted house': { ...playsHeld('HauntedWindows', windows), taps: ['item_10'], sees: 'item_0' },
    'a haunted house, the end': { ...playsHeld('HauntedWindows', windows), taps: ['item_4', 'item_8'], sees: 'btn_backToGame' },
    'safe rooms': { ...playsHeld('SafeRooms'), sees: 'room_0' },
    'a safe room': {
      ...playsHeld('SafeRooms', { values: [1, 0, 4, 2, 0, 6, 1, 3, 0, 2, 1, 0], picked: [2, 1, 5], offers: [2, 3, 1], room: 1 }),
      taps: ['item_7'],
      sees: 'item_0',
    },
    'a hotel room': {
      ...playsHeld('HotelRooms', { values: [1, 0, 5, 2, 0, 8, 1, 3, 0, 2, 12, 3], picked: [2, 1], offers: [2, 5, 3], room: 1 }),
      taps: ['item_7'],
      sees: 'item_0',
    },
    breakfast: {
      ...playsHeld('BreakfastCourses', { full: [1, 0, 1, 1, 1, 0, 0, 1, 1, 0, 1, 0, 1, 0, 0].map(Boolean), chosen: [0, 4] }),
      taps: ['item_7'],
      sees: 'item_9',
    },
    flowers: {
      ...playsHeld('LadybirdMeadow', {
        values: [2, -1, 3, 1, -2, 5, 1, 2, 1, -1, 8, 2, 1, 3, -1, 2, 4, 1, -2, 1, -1, 2, 3, -1],
        picked: [2, 4, 10, 14, 21],
      }),
      taps: ['flower_9'],
      sees: 'flower_0',
    },
  },
);
