/*
 * Gives the player a bonus for each story, taps the shaker where the story asks for it, and names
 * the button that must then be seen.
 */
import { stories } from '../../stand-in/story.ts';
import { holdDrinks } from './stand-in.ts';

export default stories(
  { isAlone: true, mustBePlayed: true },
  {
    bar: { given: (player) => holdDrinks(player), sees: 'shakerBtn' },
    'a drink': { given: (player) => holdDrinks(player, { wins: 1 }), taps: ['shakerBtn'], sees: '//collectBtn[@touchable]' },
    'everybody wins': { given: (player) => holdDrinks(player, { isWinAll: true }), taps: ['shakerBtn'], sees: 'collectWinAllBtn' },
  },
);
