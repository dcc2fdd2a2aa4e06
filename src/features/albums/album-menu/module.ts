import { featureModule } from '../../../framework/feature.ts';

export const albumMenuModule = featureModule({
  name: 'GlimCardsV2.AlbumMenu',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
