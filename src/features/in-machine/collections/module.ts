/*
 * Registers the collections, which need no flag and load on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const collectionsModule = featureModule({ name: 'CollectionsModule', flags: [], load: () => import('./index.ts') });
