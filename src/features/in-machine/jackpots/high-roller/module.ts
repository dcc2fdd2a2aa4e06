import { featureModule } from '../../../../framework/feature.ts';

export const highRollerJackpot = featureModule({
  name: 'HighRollerJackpotModule',
  flags: ['HighRollerJackpot'],
  load: () => import('./index.ts'),
});
