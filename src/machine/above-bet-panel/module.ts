import { featureModule } from '../../framework/feature.ts';

export const aboveBetPanelModule = featureModule({
  name: 'AboveBetPanelModule',
  flags: ['machineBottomBarAboveBetPanel'],
  restartable: true,
  load: () => import('./index.ts'),
});
