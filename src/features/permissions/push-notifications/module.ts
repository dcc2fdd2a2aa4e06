import { featureModule } from '../../../framework/feature.ts';

export const pushNotifications = featureModule({ name: 'PushNotifications', flags: [], load: () => import('./index.ts') });
