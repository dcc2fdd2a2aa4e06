/*
 * Registers the teaser behind its flag, to load on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const featureTeaser = featureModule({ name: 'FeatTeaserModule', flags: ['featureTeaser'], load: () => import('./index.ts') });
