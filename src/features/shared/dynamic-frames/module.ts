import { featureModule } from '../../../framework/feature.ts';

export const dynamicFrames = featureModule({ name: 'DynamicFrameModule', flags: ['DynamicFrame'], load: () => import('./index.ts') });
