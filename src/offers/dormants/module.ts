/*
 * Registers the feature under its flag and imports its code only on loading.
 */
import { featureModule } from '../../framework/feature.ts';

export const dormantsManagement = featureModule({
  name: 'DormantsManagementModule',
  flags: ['DormantsManagement'],
  restartable: true,
  load: () => import('./index.ts'),
});
