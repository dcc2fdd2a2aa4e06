import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../../clans/clans/api.ts';
import { clans, enter, found } from '../../clans/clans/clans.server.ts';
import { ask } from '../../clans/wall/wall.server.ts';
import { cardsIn, currentAlbum, giveCards } from '../glim-cards/stand-in.ts';

const openWall = (host: Host) => host.publish(Clans.openWall);

export default stories(
  {
    isAlone: true,
    given(player) {
      const clan = found({ name: `Card Sharks ${player.id}`, avatarId: '2' }, ...clans.newcomers(6));
      enter(clan, player);
      const [first, second] = cardsIn(currentAlbum()) as [ReturnType<typeof cardsIn>[number], ReturnType<typeof cardsIn>[number]];
      giveCards(player, [first, first], { triggerType: 'STORY' });
      const wish = { feature: 'GlimCards', itemGroupId: String(first.albumId) } as const;
      ask(clan, clan.members[0]!, { ...wish, itemId: String(first.id) });
      ask(clan, player, { ...wish, itemId: String(second.id) });
    },
    opens: openWall,
    sees: 'actionBtn',
  },
  {
    wishes: {},
    'choose a card': { taps: ['extrasBtn', 'askBtn'], sees: 'askClanBtn' },
  },
);
