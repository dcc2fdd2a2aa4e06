import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const albumGalleryModule = featureModule({
  name: 'AlbumGallery',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  unless: [segments.COLLECTIBLES_HIDDEN_MODE],
  load: () => import('./index.ts'),
});
