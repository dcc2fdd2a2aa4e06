import { featureModule } from '../../../framework/feature.ts';

export const battleship = featureModule({
  name: 'TumblefoldModule',
  flags: ['Tumblefold'],
  restartable: true,
  load: () => import('./index.ts'),
});
