import { featureModule } from '../../../framework/feature.ts';

export const bringBackFriendModule = featureModule({
  name: 'BringBackFriendModule',
  flags: ['BringBackFriend'],
  restartable: true,
  load: () => import('./index.ts'),
});
