import { stories } from '../../../stand-in/story.ts';
import { heldBonuses, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AlbumRecompletion } from './api.ts';

export default stories(
  {
    given(player) {
      for (let i = 0; i < 3; i++) giveCards(player, cardsIn(currentAlbum()).slice(i * 30), { triggerType: 'STORY' });
      for (const type of ['COLLECTIBLES_SET', 'COLLECTIBLES_ALBUM'] as const)
        for (const { bonusId } of heldBonuses(player, type)) settleBonus(player, bonusId);
    },
  },
  {
    'a full album': { opens: (host) => host.ask(AlbumRecompletion.open, { source: 'STORY' }), sees: 'introTxt' },
    'a new round': { opens: (host) => host.ask(AlbumRecompletion.open, { source: 'STORY' }), taps: ['beginBtn'], sees: 'okBtn' },
    'spare cards': { opens: (host) => host.ask(AlbumRecompletion.startConversion), taps: ['allBtn'], sees: 'coinsTxt' },
  },
);
