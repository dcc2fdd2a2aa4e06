import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clansTournamentsModule = featureModule({
  name: 'ClansTournaments',
  flags: [segments.CLANS, 'clanTournaments'],
  restartable: true,
  load: () => import('./index.ts'),
});
