import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clansModule = featureModule({
  name: 'CLANS',
  flags: [segments.CLANS],
  restartable: true,
  load: () => import('./index.ts'),
});
