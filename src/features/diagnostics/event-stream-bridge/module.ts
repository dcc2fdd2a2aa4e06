import { featureModule } from '../../../framework/feature.ts';

export const eventStreamBridge = featureModule({ name: 'EventStreamBridge', flags: [], load: () => import('./index.ts') });
