import { featureModule } from '../../framework/feature.ts';

/** Without a flag: any player can be made an offer. */
export const featureOffers = featureModule({ name: 'FeatureOfferModule', flags: [], early: true, load: () => import('./index.ts') });
