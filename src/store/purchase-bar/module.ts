/*
 * Declares the restartable purchase bar, whose code arrives by dynamic import.
 */
import { featureModule } from '../../framework/feature.ts';

export const purchaseBar = featureModule({ name: 'PurchaseBarModule', flags: [], restartable: true, load: () => import('./index.ts') });
