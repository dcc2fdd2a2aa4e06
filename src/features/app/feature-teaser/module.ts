import { featureModule } from '../../../framework/feature.ts';

export const featureTeaser = featureModule({ name: 'FeatureTeaser', flags: ['featureTeaser'], load: () => import('./index.ts') });
