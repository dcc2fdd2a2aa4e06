import { featureModule } from '../../../framework/feature.ts';

export const inGameStore = featureModule({ name: 'InGameStoreModule', flags: [], load: () => import('./index.ts') });
