import { featureModule } from '../../../framework/feature.ts';

export const limitedStockOffer = featureModule({
  name: 'LimitedStockOfferModule',
  flags: ['LimitedStockOffer'],
  restartable: true,
  load: () => import('./index.ts'),
});
