import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const albumMenuModule = featureModule({
  name: 'GlimCardsV2.AlbumMenu',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});

export const albumArchiveModule = featureModule({
  name: 'AlbumArchive',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  unless: [segments.COLLECTIBLES_HIDDEN_MODE],
  load: () => import('./archive.ts'),
});
