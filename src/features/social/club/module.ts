import { featureModule } from '../../../framework/feature.ts';

export const clubV2Module = featureModule({
  name: 'ClubV2Module',
  flags: ['ClubV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
