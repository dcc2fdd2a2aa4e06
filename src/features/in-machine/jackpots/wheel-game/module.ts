import { featureModule } from '../../../../framework/feature.ts';

export const jackpotAndWheelModule = featureModule({
  name: 'JackpotAndWheelModule',
  flags: ['jackpotAndWheel'],
  load: () => import('./index.ts'),
});
