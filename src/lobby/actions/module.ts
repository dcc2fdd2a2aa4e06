import { featureModule } from '../../framework/feature.ts';

export const userActions = featureModule({ name: 'UserActions', flags: [], load: () => import('./index.ts') });
