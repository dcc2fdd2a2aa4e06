import { featureModule } from '../../../../framework/feature.ts';

export const royalCommunalJackpotModule = featureModule({
  name: 'RoyalCommunalJackpotModule',
  flags: ['royalCommunalJackpot'],
  load: () => import('./index.ts'),
});
