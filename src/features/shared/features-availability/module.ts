import { featureModule } from '../../../framework/feature.ts';

export const featuresAvailability = featureModule({ name: 'FeaturesAvailability', flags: [], load: () => import('./index.ts') });
