import { featureModule } from '../../framework/feature.ts';

export const arenaRewardsModule = featureModule({ name: 'ArenaRewards', flags: [], load: () => import('./index.ts') });
