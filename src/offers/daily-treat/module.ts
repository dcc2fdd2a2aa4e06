/*
 * Declares the daily treat and its flag, and imports the rest only when load is called.
 */
import { featureModule } from '../../framework/feature.ts';

export const dailyTreat = featureModule({
  name: 'MyDailyTreat',
  flags: ['myDailyTreat'],
  restartable: true,
  load: () => import('./index.ts'),
});
