import { featureModule } from '../../../framework/feature.ts';

export const buildYourOffer = featureModule({
  name: 'ByoModule',
  flags: ['BuildYourOffer'],
  restartable: true,
  load: () => import('./index.ts'),
});
