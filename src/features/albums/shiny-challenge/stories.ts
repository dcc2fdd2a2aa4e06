import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { loadActiveAlbum } from '../glim-cards/api.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { ShinyChallenge } from './api.ts';
import { loadChallenge, ShinyChallengePopup } from './challenge.ts';
import { classicSkin } from './model.ts';
import { shinyCardsOf } from './stand-in.ts';

const all = () =>
  cardsIn(currentAlbum()).filter(({ type, rareness }) => type === 'SHINY' || ((type === 'SIMPLE' || type === 'GOLD') && rareness >= 4));
const give = (count: number) => (player: Player) =>
  void giveCards(
    player,
    all()
      .slice(0, count)
      .map((card) => ({ ...card, isShiny: true })),
    { triggerType: 'STORY' },
  );

export default stories(
  { isAlone: true, opens: (host) => host.ask(ShinyChallenge.open, {}), sees: 'slotEmpty', closes: ['closeBtn'] },
  {
    'two cards': give(2),
    'a prize': { given: give(3), sees: 'okBtn', closes: ['okBtn', 'closeBtn'] },
    'eleven cards': (player) =>
      void (shinyCardsOf(player)[currentAlbum()] = all()
        .slice(0, 11)
        .map(({ id }) => id)),
    classic: {
      given: give(2),
      sees: 'shinyCountTxt',
      async opens(host: Host) {
        const album = await loadActiveAlbum(host);
        await host.show(ShinyChallengePopup, { ...(await loadChallenge(host, album!, {})), skin: classicSkin });
      },
    },
    'a new one': {
      given: give(2),
      async opens(host: Host) {
        const album = await loadActiveAlbum(host);
        const { cardIds } = await loadChallenge(host, album!, {});
        await host.ask(ShinyChallenge.open, { newCards: cardIds.slice(-1) });
      },
    },
    none: (player) => void delete shinyCardsOf(player)[currentAlbum()],
  },
);
