import { featureModule } from '../../../framework/feature.ts';

export const sessionsKilled = featureModule({ name: 'SessionsKilled', flags: [], load: () => import('./index.ts') });
