/*
 * Registers the art engine feature, whose code is imported when `load` is called.
 */
import { featureModule } from '../../../framework/feature.ts';

export const artEngineBase = featureModule({ name: 'ArtEngineBase', flags: [], load: () => import('./index.ts') });
