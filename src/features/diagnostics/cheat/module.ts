import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

/** For testers only. */
export const cheat = featureModule({ name: 'CheatModule', flags: [segments.SCF], load: () => import('./index.ts') });
