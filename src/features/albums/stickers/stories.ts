import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { Stickers } from './api.ts';
import { loadActiveSet } from './challenge.ts';
import { StickersAlbumSet, stickersTutorial } from './set-screen.ts';
import { stickersOf } from './stand-in.ts';

const stickers = () => cardsIn(currentAlbum()).filter(({ type }) => type === 'STICKER');
const give = (count: number) => (player: Parameters<typeof giveCards>[0]) =>
  void giveCards(player, stickers().slice(0, count), { triggerType: 'STORY' });

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, stickersTutorial, 'Local');
  await host.ask(Stickers.openActiveSet, 'STORY');
}

export default stories(
  { isAlone: true },
  {
    'the set': {
      given: give(2),
      opens,
      sees: 'stickersCountTxt',
    },
    'one for sale, and a locked prize': {
      given(player) {
        give(4)(player);
        const [, , , , , missing] = stickers();
        Object.assign(stickersOf(player), { isLocked: true, onSale: [{ cardId: missing!.id, until: hours(5) }] });
      },
      opens,
      sees: 'stickersCountTxt',
    },
    'its time is over': {
      given: give(2), // with a third, a prize might come over it
      async opens(host) {
        await skipTutorial(host, stickersTutorial, 'Local');
        await host.show(StickersAlbumSet, { ...(await loadActiveSet(host))!, expireTime: clock.now() });
      },
      sees: 'endedTxt',
    },
    'a new one': {
      given: give(1),
      opens: (host) => host.ask(Stickers.stickersCame, { albumId: currentAlbum(), cardIds: [stickers()[0]!.id] }),
      sees: 'words',
    },
  },
);
