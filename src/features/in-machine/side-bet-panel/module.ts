/*
 * Declares the side-bet panel as a restartable module behind one flag.
 */
import { featureModule } from '../../../framework/feature.ts';

export const sideBetPanel = featureModule({
  name: 'SideBetPanelModule',
  flags: ['AboveBetPanelV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
