import { sidePanelState } from '../../../machine/side-panel/api.ts';
import type { PanelId } from '../../../machine/side-panel/api.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';

const open = (activePanelId: PanelId) => (host: Host) => void (host.get(sidePanelState).value = { activePanelId });

export default stories(
  { machine: 585 },
  {
    deals: { opens: open('offers'), sees: 'priceTxt' },
    coinTwin: {
      opens: (host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'mirroredCoins' }),
      sees: 'txtAmountLargeNewBb',
    },
    gift: { opens: open('offers'), taps: ['giftBtn'], sees: 'coinsFly' },
    slots: { opens: open('slots'), sees: 'slotHolder' },
    info: { taps: ['mspInfoBtn'], sees: 'ruleTxt' },
  },
);
