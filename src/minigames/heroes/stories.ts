import { stories } from '../../stand-in/story.ts';
import { holdLion, holdWolf } from './stand-in.ts';

export default stories(
  // Nothing happens but that the other greetings are closed.
  { mustBePlayed: true, happens: () => {} },
  {
    lion: { given: (player) => holdLion(player, 3), sees: 'playBtn' },
    'the drum': { given: (player) => holdLion(player, 3), taps: ['playBtn'], sees: 'hitBtn' },
    'what the drum has brought': { given: (player) => holdLion(player, 3), taps: ['playBtn', 'hitBtn'], sees: 'collectBtn' },
    wolf: { given: (player) => holdWolf(player, 2), sees: 'basketBtn' },
    'what the basket held': { given: (player) => holdWolf(player, 2), taps: ['basketBtn'], sees: 'collectBtn' },
  },
);
