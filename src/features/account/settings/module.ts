import { featureModule } from '../../../framework/feature.ts';

export const settings = featureModule({ name: 'Settings', flags: [], load: () => import('./index.ts') });
