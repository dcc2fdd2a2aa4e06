import { featureModule } from '../../../framework/feature.ts';

export const dynamicFrames = featureModule({ name: 'DynamicFrame', flags: ['DynamicFrame'], load: () => import('./index.ts') });
