/*
 * Registers the bar icons, whose code is imported when `load` is called.
 */
import { featureModule } from '../../../framework/feature.ts';

export const barIcons = featureModule({ name: 'BarIcons', flags: [], load: () => import('./index.ts') });
