/*
 * Registers the feature under its name, without flags, and imports its code on load.
 */
import { featureModule } from '../../framework/feature.ts';

export const drinksOnUsModule = featureModule({ name: 'DrinksOnUs', flags: [], load: () => import('./index.ts') });
