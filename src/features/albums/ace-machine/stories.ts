import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { stories } from '../../../stand-in/story.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AceMachine } from './api.ts';
import { aceSpinsOf } from './stand-in.ts';
import { step } from './tutorial.ts';

export default stories(
  {
    isAlone: true,
    given(player) {
      giveCards(
        player,
        cardsIn(currentAlbum()).filter(({ id, type }) => id % 100 !== 1 && type !== 'SHINY'),
        { triggerType: 'STORY' },
      );
      aceSpinsOf(player).spins = 12;
    },
    async opens(host) {
      await skipTutorial(host, step, 'Remote');
      await host.ask(AceMachine.open, {});
    },
  },
  {
    'the machine': { sees: 'spinsTxt' },
    'a win': { taps: ['leverBtn'], sees: 'winFields' },
    'its aces': { taps: ['aceChallengeBtn'], sees: 'coinsTxt' },
    'the last spin': { given: (player) => void (aceSpinsOf(player).spins = 1), taps: ['spinBtn'], sees: 'wonHintTxt' },
  },
);
