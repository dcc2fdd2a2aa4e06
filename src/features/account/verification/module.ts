/*
 * Declares the verification feature, whose code is imported only when load is called.
 */
import { featureModule } from '../../../framework/feature.ts';

export const verification = featureModule({ name: 'Verification', flags: [], load: () => import('./index.ts') });
