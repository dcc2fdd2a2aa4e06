import { featureModule } from '../../framework/feature.ts';

export const sidePanelModule = featureModule({
  name: 'MspPanelModule',
  flags: ['gb20MachinePanelMain'],
  restartable: true,
  load: () => import('./index.ts'),
});
