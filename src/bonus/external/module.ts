/*
 * Registers the minigame under its flag and imports its code on demand.
 */
import { featureModule } from '../../framework/feature.ts';

export const externalMinigameModule = featureModule({
  name: 'ExternalMinigame',
  flags: ['externalMinigame'],
  load: () => import('./index.ts'),
});
