import { featureModule } from '../../framework/feature.ts';

export const glimBucks = featureModule({ name: 'GlimBucksModule', flags: ['glimBucks'], load: () => import('./index.ts') });
export const glimBucksV2 = featureModule({ name: 'GlimBucksV2Module', flags: [], load: () => import('./v2/index.ts') });
