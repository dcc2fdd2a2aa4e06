import { featureModule } from '../../framework/feature.ts';

export const externalGiftCards = featureModule({
  name: 'ExternalGiftCards',
  flags: ['externalGiftCards'],
  restartable: true,
  load: () => import('./index.ts'),
});
