import { featureModule } from '../../../framework/feature.ts';

export const skuCraze = featureModule({ name: 'SkuCrazeModule', flags: ['skuCraze'], restartable: true, load: () => import('./index.ts') });
