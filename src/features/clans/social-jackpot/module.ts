import { featureModule } from '../../../framework/feature.ts';

export const socialJackpotModule = featureModule({
  name: 'WyxSocialJackpotModule',
  flags: ['WyxSocialJackpot'],
  restartable: true,
  load: () => import('./index.ts'),
});
