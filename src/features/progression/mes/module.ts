/*
 * Registers the feature under its flag and loads its code through a dynamic import.
 */
import { featureModule } from '../../../framework/feature.ts';

export const mesModule = featureModule({ name: 'Mes', flags: ['Mes'], restartable: true, load: () => import('./index.ts') });
