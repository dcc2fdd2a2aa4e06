/*
 * Names the feature, its flag and the code loaded on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const prizeCrazeModule = featureModule({
  name: 'PrizeCraze',
  flags: ['prizeCraze'],
  restartable: true,
  load: () => import('./index.ts'),
});
