import { featureModule } from '../../../framework/feature.ts';

export const anteBetPanel = featureModule({
  name: 'AnteBetPanel',
  flags: ['machineBottomBarAboveBetPanel'],
  restartable: true,
  load: () => import('./index.ts'),
});
