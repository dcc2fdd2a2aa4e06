import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { stories } from '../../../stand-in/story.ts';
import { PlayerProfile } from './api.ts';

export default stories(
  { isAlone: true, opens: (host) => host.ask(PlayerProfile.openPage, 'HOME'), sees: 'actionBtn' },
  {
    home: (player) => grant(player, [item(SkuId.CARD_PACK, 3)]),
    stash: {
      given: (player) => grant(player, [item(SkuId.CARD_PACK, 3), item(SkuId.WILD_CARD, 2)]),
      opens: (host) => host.ask(PlayerProfile.openPage, 'STASH'),
      sees: 'stashItemBtn',
    },
    'inner circle': { opens: (host) => host.ask(PlayerProfile.openBenefits), sees: 'benefitTxt' },
  },
);
