import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanDashModule = featureModule({
  name: 'ClanDashModule',
  flags: [segments.CLANS, 'ClanDash'],
  restartable: true,
  load: () => import('./index.ts'),
});
