import { featureModule } from '../../../framework/feature.ts';

export const revealYourDeal = featureModule({
  name: 'RydModule',
  flags: ['RevealYourDeal'],
  restartable: true,
  load: () => import('./index.ts'),
});
