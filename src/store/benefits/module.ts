import { featureModule } from '../../framework/feature.ts';

export const benefitPanelManager = featureModule({
  name: 'BenefitPanelManagerModule',
  flags: [],
  early: true,
  load: () => import('./index.ts'),
});
