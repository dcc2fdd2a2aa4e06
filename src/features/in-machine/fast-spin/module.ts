/*
 * Registers fast spin behind its flag, to load on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const fastSpin = featureModule({ name: 'FastSpinModule', flags: ['FastSpin'], restartable: true, load: () => import('./index.ts') });
