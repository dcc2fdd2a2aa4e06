import { featureModule } from '../../../framework/feature.ts';

export const sidePanelTabsModule = featureModule({
  name: 'InappMspWidgetModule',
  flags: ['gb20MachinePanelMain'],
  restartable: true,
  load: () => import('./index.ts'),
});
