/*
 * Sets up a story in which the player holds those cards of the current album whose id divides by
 * 3, then opens that album; further cases name what is tapped and seen.
 */
import { stories } from '../../../stand-in/story.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';

export default stories(
  {
    isAlone: true,
    given(player) {
      giveCards(
        player,
        cardsIn(currentAlbum()).filter(({ id }) => id % 3 === 0),
        { triggerType: 'STORY' },
      );
    },
    opens: (host) => host.ask(GlimCards.open, { source: 'EVOLUTION_ALBUM_INTRO', albumId: currentAlbum() }),
  },
  { 'the next case': { sees: 'nextCaseTxt' }, 'all cases': { taps: ['showMoreBtn'], sees: 'aboutTxt' } },
);
