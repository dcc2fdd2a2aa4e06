import { featureModule } from '../../../framework/feature.ts';

export const recovery = featureModule({ name: 'Recovery', flags: [], load: () => import('./index.ts') });
