import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { boxesOf } from '../../in-machine/in-game-store/stand-in.ts';
import { PetBook } from './api.ts';
import { bookOf } from './stand-in.ts';

const found = (player: Player) => {
  boxesOf(player).held = { knights: [0, 1, 3, 4], mages: [2] };
  bookOf(player).news = [{ Id: 3, CollectionSetName: 'knights', IsExtra: false, IsNew: true, IsDuplicate: false, IsMissed: false }];
};

export default stories(
  { given: found, isAlone: true, opens: (host) => host.publish(PetBook.open), closes: ['closeBtn'] },
  {
    book: { sees: 'setTxt' },
    'next page': { taps: ['nextBtn'], sees: 'previousBtn' },
    'a hero joins': { given: (player) => void (bookOf(player).levels['knights'] = 1), sees: 'okBtn', closes: ['okBtn', 'closeBtn'] },
    'wild card': {
      given: (player) => void bookOf(player).wild.push({ guid: 'wild', set: 'knights' }),
      sees: 'wildTxt',
      closes: ['closeBtn', 'closeBtn'],
    },
  },
);
