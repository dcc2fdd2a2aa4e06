import { featureModule } from '../../framework/feature.ts';
import { segments } from '../../runtime/server/flags.ts';

export const hiddenObjectModule = featureModule({
  name: 'HiddenObject',
  flags: [segments.HIDDEN_OBJECT],
  load: () => import('./index.ts'),
});
