import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const playerProfileModule = featureModule({
  name: 'GameFeature.PlayerProfile',
  flags: [segments.PLAYER_PROFILE],
  restartable: true,
  load: () => import('./index.ts'),
});
