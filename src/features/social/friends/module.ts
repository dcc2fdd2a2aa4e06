import { featureModule } from '../../../framework/feature.ts';

export const friendsModule = featureModule({ name: 'FriendsModule', flags: [], load: () => import('./index.ts') });
