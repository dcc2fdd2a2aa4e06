import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { stories } from '../../../stand-in/story.ts';
import { SeasonEndPopup } from './index.ts';
import { IntroPopup } from './opt-in.ts';

const machine = 571;

export default stories(
  { machine, given: (player) => grant(player, [item(SkuId.GLIM_VEVU_COINS, 240)]) },
  {
    widget: { sees: 'betIndicator' },
    'raised bet': { taps: ['switcherBtn'], sees: 'betIndicator' },
    invitation: { opens: (host) => host.show(IntroPopup), sees: 'acceptBtn', closes: ['declineBtn'] },
    'season over': { opens: (host) => host.show(SeasonEndPopup, 240), sees: 'okBtn', closes: ['okBtn'] },
    store: { taps: ['openStoreBtn'], sees: 'boxBtn', closes: ['closeBtn'] },
  },
);
