import { featureModule } from '../../../framework/feature.ts';

export const levelBarModule = featureModule({ name: 'LevelBarModule', flags: ['LevelBar'], load: () => import('./index.ts') });
