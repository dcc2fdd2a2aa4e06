import { featureModule } from '../../../framework/feature.ts';

export const playTogetherModule = featureModule({
  name: 'PlayTogetherModule',
  flags: ['PlayTogether'],
  restartable: true,
  load: () => import('./index.ts'),
});
