import { featureModule } from '../../framework/feature.ts';

export const storeCouponsModule = featureModule({
  name: 'StoreCoupons',
  flags: ['store-coupons.feature-available'],
  load: () => import('./index.ts'),
});
