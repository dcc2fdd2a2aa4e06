import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { stories } from '../../../stand-in/story.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { applyTutorial } from './apply-screen.ts';
import { giveWildCard } from './stand-in.ts';

const card = 'cardIconBtn';
export default stories(
  {
    isAlone: true,
    given(player) {
      giveCards(
        player,
        cardsIn(currentAlbum()).filter(({ id, type }) => id % 3 !== 0 && type !== 'SHINY'),
        { triggerType: 'STORY' },
      );
      giveWildCard(player);
    },
    async opens(host) {
      await skipTutorial(host, applyTutorial, 'Local');
      await host.ask(GlimCards.openWildCards);
    },
  },
  {
    'a wild card': { sees: 'chooseBtn', closes: ['closeBtn'] },
    'the choice': { taps: ['chooseBtn'], sees: 'addToMyAlbumBtn', closes: ['closeBtn', 'leaveBtn'] },
    'on foil': { taps: ['chooseBtn', 'fusionTabBtn'], sees: 'hideFusedBtn', closes: ['closeBtn', 'leaveBtn'] },
    'not yet': { taps: ['chooseBtn', 'closeBtn'], sees: 'leaveBtn', closes: ['leaveBtn'] },
    'this one': { taps: ['chooseBtn', card, 'addToMyAlbumBtn'], sees: 'yesBtn', closes: ['noBtn', 'closeBtn', 'leaveBtn'] },
    'in the album': { taps: ['chooseBtn', card, 'addToMyAlbumBtn', 'yesBtn'], sees: 'addedWords', closes: ['okBtn'] },
  },
);
