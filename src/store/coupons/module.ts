import { featureModule } from '../../framework/feature.ts';

export const storeCouponsModule = featureModule({ name: 'StoreCoupons', flags: ['storeCoupons'], load: () => import('./index.ts') });
