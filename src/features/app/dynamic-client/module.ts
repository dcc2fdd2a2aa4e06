import { featureModule } from '../../../framework/feature.ts';

export const dynamicClient = featureModule({ name: 'DynamicClient', flags: [], early: true, load: () => import('./index.ts') });
