import { featureModule } from '../../../framework/feature.ts';

export const account = featureModule({ name: 'Account', flags: [], load: () => import('./index.ts') });
