/*
 * Registers the boosters and has them asked for in a step of the start-up that isn't critical.
 */
import { featureModule } from '../../../framework/feature.ts';
import { getActiveBoosters } from './active.ts';

export const boostersModule = featureModule({
  name: 'Boosters',
  flags: [],
  early: true,
  steps: { BoostersExtender: { critical: false, run: getActiveBoosters } },
  load: () => import('./index.ts'),
});
