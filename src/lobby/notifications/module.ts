import { featureModule } from '../../framework/feature.ts';

export const inGameNotifications = featureModule({ name: 'InGameNotifications', flags: [], load: () => import('./index.ts') });
