import { featureModule } from '../../../framework/feature.ts';

export const highRollerJackpot = featureModule({
  name: 'HighRollerJackpot',
  flags: ['HighRollerJackpot'],
  load: () => import('./index.ts'),
});
