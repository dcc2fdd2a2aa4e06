import { featureModule } from '../../../framework/feature.ts';

export const chooseYourOwnFeature = featureModule({ name: 'ChooseYourOwnFeatureModule', flags: [], load: () => import('./index.ts') });
