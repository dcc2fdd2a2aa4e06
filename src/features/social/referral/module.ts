/*
 * Ties the feature to the flag `referralInvite` and loads its code by a dynamic import.
 */
import { featureModule } from '../../../framework/feature.ts';

export const referral = featureModule({ name: 'FtueReferralReward', flags: ['referralInvite'], load: () => import('./index.ts') });
