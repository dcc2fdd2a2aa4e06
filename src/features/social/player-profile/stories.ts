import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { stories } from '../../../stand-in/story.ts';
import { days } from '../../../stand-in/time.ts';
import { albumsOf } from '../../albums/glim-cards/collection.stand-in.ts';
import { PlayerProfile, type PlayerProfilePageType } from './api.ts';
import { tutorialType } from './help.ts';
import { stashOf } from './stand-in.ts';

const visit = (page: PlayerProfilePageType) => async (host: Host) => {
  await skipTutorial(host, tutorialType, 'Local');
  await host.ask(PlayerProfile.openPage, page);
};

export default stories(
  { isAlone: true, opens: visit('HOME'), sees: 'actionBtn' },
  {
    home: (player) => grant(player, [item(SkuId.CARD_PACK, 3)]),
    stash: {
      given: (player) => grant(player, [item(SkuId.CARD_PACK, 3), item(SkuId.WILD_CARD, 2)]),
      opens: visit('STASH'),
      sees: 'stashItemBtn',
    },
    'an empty stash': {
      given(player) {
        stashOf(player).kits = 0;
        Object.assign(albumsOf(player), { packages: [], freePackageAt: clock.now() + days(1) }); // none comes with the login either
      },
      opens: visit('STASH'),
      sees: 'stashEmpty',
    },
    'inner circle': { opens: (host) => host.ask(PlayerProfile.openBenefits), sees: 'benefitTxt' },
  },
);
