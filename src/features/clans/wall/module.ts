import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const wallModule = featureModule({
  name: 'GameFeature.Wall',
  flags: [segments.WALL],
  restartable: true,
  load: () => import('./index.ts'),
});
