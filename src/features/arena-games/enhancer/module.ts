import { featureModule } from '../../../framework/feature.ts';

export const enhancer = featureModule({
  name: 'EnhancerMiniGameModule',
  flags: ['EnhancerMiniGame'],
  restartable: true,
  load: () => import('./index.ts'),
});
