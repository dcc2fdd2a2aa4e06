import { featureModule } from '../../../framework/feature.ts';

export const betBooster = featureModule({
  name: 'BetBoosterModule',
  flags: ['BetBooster'],
  restartable: true,
  load: () => import('./index.ts'),
});
