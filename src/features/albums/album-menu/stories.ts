import { stories } from '../../../stand-in/story.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AlbumMenu } from './api.ts';

export default stories(
  {
    isAlone: true,
    given(player) {
      for (const albumId of [oldAlbum, currentAlbum() - 1, currentAlbum()])
        giveCards(player, cardsIn(albumId).slice(0, 14), { triggerType: 'MISSION' });
    },
    opens: (host) => host.ask(AlbumMenu.open, { albumId: currentAlbum() }),
  },
  {
    'its menu': { sees: 'rulesBtn' },
    'the latest cards': { taps: ['historyBtn'], sees: 'dateTxt' },
    'old albums': { taps: ['archiveBtn'], sees: 'archiveNameTxt' },
  },
);
