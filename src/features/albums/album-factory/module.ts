import { featureModule } from '../../../framework/feature.ts';

export const enhancerModule = featureModule({
  name: 'Enhancer',
  flags: ['Enhancer'],
  restartable: true,
  load: () => import('./index.ts'),
});
