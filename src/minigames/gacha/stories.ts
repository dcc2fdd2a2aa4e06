/*
 * Plays the gacha game from the message that a game was won, once with all capsules closed and
 * once with the free picks spent.
 */
import { tell } from '../../stand-in/people.ts';
import { stories } from '../../stand-in/story.ts';
import { GachaGameWon } from './server.ts';
import { holdGachaGame } from './stand-in.ts';

export default stories(
  {
    isAlone: true,
    // The game must be held before the message goes out, since the message carries its id.
    happens: (player) => tell(player, GachaGameWon, { gameId: holdGachaGame(player) }),
    sees: 'capsuleBtn',
    closes: ['closeBtn'],
  },
  {
    capsules: {},
    'pick again': { taps: ['capsuleBtn', 'capsuleBtn'], sees: 'grabBtn' },
    'back at the offer': { happens: (player) => tell(player, GachaGameWon, { gameId: holdGachaGame(player, [0, 3]) }), sees: 'grabBtn' },
  },
);
