import { featureModule } from '../../../framework/feature.ts';

export const featureInfo = featureModule({
  name: 'FeatureInfoModule',
  flags: [],
  answers: ['GB.FeatureInfo'],
  load: () => import('./index.ts'),
});
