import { featureModule } from '../../../framework/feature.ts';

export const levelUpModule = featureModule({ name: 'LevelUp', flags: [], load: () => import('./index.ts') });
