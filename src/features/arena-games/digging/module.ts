import { featureModule } from '../../../framework/feature.ts';

export const diggingDog = featureModule({
  name: 'DiggingDogModule',
  flags: ['DiggingDog'],
  restartable: true,
  load: () => import('./index.ts'),
});
