import { stories } from '../../../stand-in/story.ts';
import { leadStoryClan } from '../../clans/clans/story-clan.stand-in.ts';
import { findForClan } from './stand-in.ts';

export default stories(
  { isAlone: true, opens() {}, given: (player) => void leadStoryClan(player, 'Card Sharks', '2'), sees: 'clanCardsTxt' },
  {
    'a card': { happens: (player) => findForClan(player, 1) },
    'five cards': { happens: (player) => findForClan(player, 5) },
    'cards from many members': { happens: (player) => findForClan(player, 10) },
  },
);
