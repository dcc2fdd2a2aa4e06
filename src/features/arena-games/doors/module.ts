import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const doorsGame = featureModule({
  name: 'DoorsGame',
  flags: [segments.DOORS_GAME],
  restartable: true,
  load: () => import('./index.ts'),
});
