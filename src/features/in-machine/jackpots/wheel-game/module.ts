import { featureModule } from '../../../../framework/feature.ts';

export const jackpotAndWheelModule = featureModule({
  name: 'JackpotAndWheelModule',
  flags: ['jackpotAndWheel'],
  answers: ['GB.JackpotAndWheel'],
  load: () => import('./index.ts'),
});
