import { holdBonusGame } from '../../../bonus/games.stand-in.ts';
import { stories } from '../../../stand-in/story.ts';
import { calendarOf } from './stand-in.ts';

export default stories(
  { taps: ['calendarBtn'], closes: ['backBtn'] },
  {
    fair: { machine: 12, given: (player) => Object.assign(calendarOf(player, 'fair'), { month: 7, day: 17 }), sees: 'monthTxt' },
    stars: { machine: 297, given: (player) => Object.assign(calendarOf(player, 'stars'), { month: 10, day: 9 }), sees: 'monthTxt' },
    game: {
      machine: 12,
      given: (player) => void holdBonusGame(player, { type: 'TinselNuts_mfe', bet: 1000 }),
      taps: [],
      sees: 'gameHint',
      mustBePlayed: true,
    },
  },
);
