import { featureModule } from '../../../framework/feature.ts';

export const logOutItem = featureModule({ name: 'LogOut', flags: [], load: () => import('./index.ts') });
