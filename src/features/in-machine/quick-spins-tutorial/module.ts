/*
 * Declares the quick-spins tutorial as a feature module whose code is imported on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const quickSpinsTutorial = featureModule({
  name: 'QuickSpinsTutorialModule',
  flags: ['QuickSpinsTutorial'],
  load: () => import('./index.ts'),
});
