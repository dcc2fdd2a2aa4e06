/*
 * Declares the feature, whose code is imported only when load runs.
 */
import { featureModule } from '../../../framework/feature.ts';

export const questGachaModule = featureModule({
  name: 'QuestGachaModule',
  flags: ['QuestGacha'],
  restartable: true,
  load: () => import('./index.ts'),
});
