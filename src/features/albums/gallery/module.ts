import { featureModule, hasFlag } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const albumGalleryModule = featureModule({
  name: 'AlbumGallery',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  when: (session) => !hasFlag(session, segments.COLLECTIBLES_HIDDEN_MODE),
  load: () => import('./index.ts'),
});
