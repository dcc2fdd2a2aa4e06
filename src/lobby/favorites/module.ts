/*
 * Names the favourites' feature and its flag, and imports its code on demand.
 */
import { featureModule } from '../../framework/feature.ts';
import { segments } from '../../runtime/server/flags.ts';

export const favorites = featureModule({ name: 'Favorites', flags: [segments.FAVORITES], load: () => import('./index.ts') });
