import { featureModule } from '../../framework/feature.ts';

export const coinsAnimator = featureModule({ name: 'CoinsAnimator', flags: [], load: () => import('./index.ts') });
