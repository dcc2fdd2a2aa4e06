import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { stories } from '../../../stand-in/story.ts';
import { cardsIn, currentAlbum, giveCards } from '../glim-cards/stand-in.ts';
import { Stickers } from './api.ts';
import { stickersTutorial } from './set-screen.ts';

const stickers = () => cardsIn(currentAlbum()).filter(({ type }) => type === 'STICKER');
const give = (count: number) => (player: Parameters<typeof giveCards>[0]) =>
  void giveCards(player, stickers().slice(0, count), { triggerType: 'STORY' });

export default stories(
  { isAlone: true },
  {
    'the set': {
      given: give(2),
      async opens(host) {
        await skipTutorial(host, stickersTutorial, 'Local');
        await host.ask(Stickers.openActiveSet, 'STORY');
      },
      sees: 'stickersCountTxt',
    },
    'a new one': {
      given: give(1),
      opens: (host) => host.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [stickers()[0]!.id] }),
      sees: 'words',
    },
  },
);
