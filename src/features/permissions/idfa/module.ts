import { featureModule } from '../../../framework/feature.ts';

export const idfa = featureModule({ name: 'Idfa', flags: [], load: () => import('./index.ts') });
