import { featureModule } from '../../../framework/feature.ts';

export const leaderboardModule = featureModule({ name: 'Leaderboard', flags: [], load: () => import('./index.ts') });
