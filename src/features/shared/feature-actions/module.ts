import { featureModule } from '../../../framework/feature.ts';

export const featureActions = featureModule({ name: 'FeatureActions', flags: [], load: () => import('./index.ts') });
