import { featureModule } from '../../../framework/feature.ts';

export const lavaRace = featureModule({
  name: 'Lava',
  flags: ['Lava'],
  restartable: true,
  load: () => import('./index.ts'),
});
