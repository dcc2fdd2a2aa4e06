/*
 * Declares the feature and its flag; its code is imported on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const socialStreakModule = featureModule({
  name: 'SocialStreak',
  flags: ['SocialStreak'],
  restartable: true,
  load: () => import('./index.ts'),
});
