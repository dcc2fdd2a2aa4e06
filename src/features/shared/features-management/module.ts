import { featureModule } from '../../../framework/feature.ts';

export const featuresManagement = featureModule({ name: 'FeaturesManagementModule', flags: [], load: () => import('./index.ts') });
