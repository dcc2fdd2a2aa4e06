import { featureModule } from '../../framework/feature.ts';

/** Without a flag: each promotion waits for its own feature. */
export const featurePromo = featureModule({ name: 'FeaturePromoPopup', flags: [], load: () => import('./index.ts') });
