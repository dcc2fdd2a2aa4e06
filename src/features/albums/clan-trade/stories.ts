import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../../clans/clans/api.ts';
import { leadStoryClan } from '../../clans/clans/story-clan.stand-in.ts';
import { ask, wallOf } from '../../clans/wall/wall.stand-in.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';

const openWall = (host: Host) => host.publish(Clans.openWall);

export default stories(
  {
    isAlone: true,
    given(player) {
      const clan = leadStoryClan(player, 'Card Sharks', '2');
      wallOf(clan.id).orders = [];
      const [first, second] = cardsIn(currentAlbum()) as [ReturnType<typeof cardsIn>[number], ReturnType<typeof cardsIn>[number]];
      giveCards(player, [first, first], { triggerType: 'STORY' });
      const wish = { feature: 'GlimCards', itemGroupId: String(first.albumId) } as const;
      ask(clan, clan.members[0]!, { ...wish, itemId: String(first.id) });
      ask(clan, player, { ...wish, itemId: String(second.id) });
    },
    opens: openWall,
    sees: 'cardIconBtn',
  },
  {
    wishes: {},
    'choose a card': { taps: ['extrasBtn', '//askBtn[.//askTxt[@text = "ASK FOR A CARD"]]'], sees: 'askClanBtn' },
  },
);
