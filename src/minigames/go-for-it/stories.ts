import { stories } from '../../stand-in/story.ts';
import { GoForIt } from './api.ts';
import { PARROT } from './cards.ts';
import { dealHand } from './stand-in.ts';

export default stories(
  { opens: (host) => host.ask(GoForIt.open), isAlone: true, sees: 'hintTxt', closes: ['closeBtn'] },
  {
    hand: (player) => dealHand(player, [1, 1, 2, 3, 4]),
    'a set is made': { given: (player) => dealHand(player, [3, 3, 3, 5, 5]), sees: 'grabBtn' },
    'grab it': {
      given: (player) => dealHand(player, [2, 2, 2, 2, PARROT]),
      taps: ['grabBtn'],
      sees: 'collectBtn',
      closes: ['goOnBtn', 'closeBtn'],
    },
    'the deck is empty': { given: (player) => dealHand(player, [6, 6, 6, 1, 4], 0), sees: 'goBtn', closes: ['goBtn', 'closeBtn'] },
  },
);
