import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanChestsModule = featureModule({
  name: 'ClanChests',
  flags: [segments.CLANS],
  restartable: true,
  load: () => import('./index.ts'),
});
