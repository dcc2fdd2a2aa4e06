import { featureModule } from '../../framework/feature.ts';

export const machinePlaylists = featureModule({ name: 'MachinePlaylists', flags: ['machinePlaylists'], load: () => import('./index.ts') });
