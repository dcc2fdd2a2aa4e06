/*
 * Two stories on a freshly created game: one untouched, one spun and stopped until collecting.
 */
import { stories } from '../../stand-in/story.ts';
import { createGame } from './stand-in.ts';

export default stories(
  { given: createGame, mustBePlayed: true },
  {
    'prizes round the lighthouse': { sees: 'btn_spin' },
    'what the light has found': { taps: ['btn_spin', 'btn_stop'], sees: 'btn_collect' },
  },
);
