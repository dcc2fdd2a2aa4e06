import { featureModule } from '../../../framework/feature.ts';

export const inApps = featureModule({ name: 'InApps', flags: [], load: () => import('./index.ts') });
