import { featureModule } from '../../../framework/feature.ts';

export const featureInfo = featureModule({
  name: 'FeatureInfoModule',
  flags: [],
  load: () => import('./index.ts'),
});
