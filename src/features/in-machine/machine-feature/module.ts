import { featureModule } from '../../../framework/feature.ts';

export const machineFeatureModule = featureModule({ name: 'MachineFeature', flags: ['inbox'], load: () => import('./index.ts') });
