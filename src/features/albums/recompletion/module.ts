import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const albumRecompletionModule = featureModule({
  name: 'AlbumRecompletion',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  load: () => import('./index.ts'),
});
