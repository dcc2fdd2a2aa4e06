import { featureModule } from '../../framework/feature.ts';

export const dynamicClient = featureModule({ name: 'DynamicClient', flags: [], load: () => import('./index.ts') });
