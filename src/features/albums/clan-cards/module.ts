import { featureModule } from '../../../framework/feature.ts';

export const clanCardsModule = featureModule({
  name: 'GlimCardsV2.ClansCardsReceived',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
