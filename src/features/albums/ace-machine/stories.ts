import { stories } from '../../../stand-in/story.ts';
import { tutorialsOf } from '../../app/tutorial/stand-in.ts';
import { cardsIn, currentAlbum, giveCards } from '../glim-cards/stand-in.ts';
import { AceMachine } from './api.ts';
import { aceSpinsOf } from './stand-in.ts';

export default stories(
  {
    given(player) {
      tutorialsOf(player).all = [];
      giveCards(player, cardsIn(currentAlbum()).filter(({ id }) => id % 3 !== 0), { triggerType: 'STORY' }); // prettier-ignore
      aceSpinsOf(player).spins = 12;
    },
    opens: (host) => host.ask(AceMachine.open, {}),
  },
  {
    'the machine': { sees: 'spinsTxt' },
    'a win': { taps: ['leverBtn'], sees: 'winPanel' },
    'its aces': { taps: ['aceChallengeBtn'], sees: 'countTxt' },
    'the last spin': { given: (player) => void (aceSpinsOf(player).spins = 1), taps: ['spinBtn'], sees: 'wonHintTxt' },
  },
);
