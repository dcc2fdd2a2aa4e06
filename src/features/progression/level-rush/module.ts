import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const levelRushModule = featureModule({
  name: 'Level Rush',
  flags: [segments.LEVEL_RUSH],
  restartable: true,
  load: () => import('./index.ts'),
});
