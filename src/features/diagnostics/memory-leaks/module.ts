import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

/** For developers and testers only. */
export const memoryLeaks = featureModule({ name: 'MemoryLeaks', flags: [segments.SCF], load: () => import('./index.ts') });
