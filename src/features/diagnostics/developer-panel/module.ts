import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

/** For developers and testers only. */
export const developerPanel = featureModule({ name: 'dev', flags: [segments.SCF], load: () => import('./index.ts') });
