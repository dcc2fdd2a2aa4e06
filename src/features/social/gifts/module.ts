/*
 * Names the gift coupon feature and imports its code on load.
 */
import { featureModule } from '../../../framework/feature.ts';

export const giftCouponModule = featureModule({ name: 'Gift Coupon', flags: [], load: () => import('./index.ts') });
