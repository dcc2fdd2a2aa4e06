import { featureModule } from '../../framework/feature.ts';
import { segments } from '../../runtime/server/flags.ts';

export const pachinko = featureModule({
  name: 'GameFeature.Pachinko',
  flags: [segments.PACHINKO],
  load: () => import('./index.ts'),
});
