/*
 * Declares the SocialLift feature, without flags; `load` imports its code on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const socialLiftModule = featureModule({ name: 'SocialLift', flags: [], load: () => import('./index.ts') });
