import { reader } from '../../runtime/record.ts';
import { operators } from '../../stand-in/operators.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { ItemConfig, ItemsServer } from './server.ts';

operators({ on: ['bestOfferTabAvailability', 'sideBanner'] });

const offer = (offerTemplateId: string, url: string) => ({
  inApp: { id: `offer-${offerTemplateId}`, contentType: 'PERSONAL_OFFER', url },
  offerTemplateId,
  isTabItem: true,
  isSideBanner: true,
  showButton: true,
});
const freeGift = {
  inApp: { id: 'store-gift', url: 'ui/gift', data: { action: 'STORE_BONUS_OPEN_BUY_COINS' } },
  isTabItem: true,
  itemText: 'monetization_gift',
  buttonText: 'monetization_go',
};

export const monetizationStandIn = standIn(ItemsServer, {
  items: () => ({
    items: [offer('welcome', 'ui/chest'), offer('daily', 'ui/bag'), offer('rolling', 'ui/gift'), freeGift].map((item) =>
      reader(ItemConfig)(item),
    ),
  }),
});
