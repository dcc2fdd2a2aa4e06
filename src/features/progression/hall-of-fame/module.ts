import { featureModule } from '../../../framework/feature.ts';

export const hallOfFameModule = featureModule({
  name: 'HallOfFameModule',
  flags: ['HallOfFame'],
  restartable: true,
  load: () => import('./index.ts'),
});
