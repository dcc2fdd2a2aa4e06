import { featureModule } from '../../../framework/feature.ts';

export const starterKitModule = featureModule({
  name: 'GlimCardsV2.StarterKit',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
