import { featureModule } from '../../framework/feature.ts';

export const progressMapModule = featureModule({ name: 'Progress Map', flags: [], load: () => import('./index.ts') });
