import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { stories } from '../../../stand-in/story.ts';
import { hasSeen } from '../../shared/tutorial/stand-in.ts';
import { GlimCards, loadAlbum } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AlbumSetsPopup } from './album-sets.ts';
import { packTutorial } from './features-panel.ts';

const gallery = {
  async opens(host) {
    await skipTutorial(host, packTutorial, 'Local');
    await host.ask(GlimCards.openGallery, { source: 'STORY' });
  },
  sees: 'albumNameTxt',
} satisfies Parameters<typeof stories>[0];

export default stories(
  {
    given(player) {
      hasSeen(`collectiblesAlbum_${currentAlbum()}_1`)(player);
      for (const albumId of [oldAlbum, currentAlbum() - 1, currentAlbum()])
        giveCards(
          player,
          cardsIn(albumId).filter(({ id, type }) => id % 3 !== 0 && type !== 'SHINY'),
          { triggerType: 'MISSION' },
        );
    },
  },
  {
    'all albums': { ...gallery, warns: /albumsHolder.*is cut off|albumProgressTxt.*is cut off/ }, // their neighbours look in from the sides
    extras: { ...gallery, taps: ['showFeaturesBtn'], sees: 'featureTxt' },
    'the latest cards': { ...gallery, taps: ['historyBtn'], sees: 'sourceTxt' },
    'an old album': {
      async opens(host) {
        const reload = () => loadAlbum(host, oldAlbum);
        await host.show(AlbumSetsPopup, { album: await reload(), reload });
      },
      sees: 'countTxt',
    },
    prizes: { ...gallery, taps: ['prizesBtn'], sees: 'setPrizeTxt' },
  },
);
