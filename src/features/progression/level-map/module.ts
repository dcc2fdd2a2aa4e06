import { featureModule } from '../../../framework/feature.ts';

export const levelMapModule = featureModule({ name: 'LevelMap', flags: ['levelMap'], restartable: true, load: () => import('./index.ts') });
