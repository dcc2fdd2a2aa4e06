/*
 * Declares the carts as a module without flags, imported on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const reelCartsModule = featureModule({ name: 'Reel Carts', flags: [], load: () => import('./index.ts') });
