import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanChallengesModule = featureModule({
  name: 'ClanChallenges',
  flags: [segments.CLANS, 'clanChallenges'],
  restartable: true,
  load: () => import('./index.ts'),
});
